using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// The battle's tile map in interface units, the middle of the field at (0, 0) and y down: 36 columns and 64 rows from the
/// bottom left. Columns and rows may lie between two tiles.
/// </summary>
internal static class Tiles
{
    /// <summary>A battle shows 480 units of its world in the 1024 of the interface's height.</summary>
    public const float WorldToInterface = 1024f / 480;

    public const float Width = 6 * WorldToInterface, Height = 4.8f * WorldToInterface;

    /// <summary>Middle columns of the two lanes, and the rows in which the wadi lies.</summary>
    public const float LeftLane = 7, RightLane = 29, WadiFoot = 30, WadiTop = 34;

    public static readonly SKRect Field = Box(0, 0, 36, 64);

    /// <summary>
    /// All that a camera shows on any screen up to 3 to 4, zoomed out as battles begin and shaken, the bars' background included.
    /// </summary>
    public static readonly SKRect View = new(-430, -545, 430, 625);

    public static float X(float column) => (column - 18) * Width;

    public static float Y(float row) => (32 - row) * Height;

    /// <summary>So many columns and rows from the bottom left corner of a tile.</summary>
    public static SKRect Box(float column, float row, float columns, float rows) => new(X(column), Y(row + rows), X(column + columns), Y(row));
}
