using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Places grass and pebbles on the battlefield. The lanes, the river and the places of the towers stay free.</summary>
internal static class GrassAndPebblePainter
{
    private static readonly SKRect[] AreasWithoutObjects =
    [
        TileGrid.GetTileRectangle(3.4f, 0, 7.2f, 64), TileGrid.GetTileRectangle(25.4f, 0, 7.2f, 64), TileGrid.GetTileRectangle(0, 28.5f, 36, 7),
        TileGrid.GetTileRectangle(8, 3.5f, 20, 7), TileGrid.GetTileRectangle(8, 53.5f, 20, 7),
        TileGrid.GetTileRectangle(12.5f, 14, 11, 12), TileGrid.GetTileRectangle(12.5f, 38, 11, 12),
    ];

    /// <summary>
    /// Returns random positions on the battlefield, outside the areas that stay free. The same seed always gives the same positions.
    /// </summary>
    public static IEnumerable<SKPoint> GetRandomFreePositions(int count, int seed)
    {
        for (int i = 0; count > 0; i++)
        {
            var at = new SKPoint(TileGrid.X(0.7f + 34.6f * Noise.GetRandomAt(i, seed)), TileGrid.Y(1 + 62 * Noise.GetRandomAt(i, seed + 1)));
            if (AreasWithoutObjects.Any(area => area.Contains(at))) continue;
            count--;
            yield return at;
        }
    }

    public static void AddGrassTufts(this Terrain land, int count, SKColor lightColor, SKColor darkColor)
    {
        foreach (SKPoint at in GetRandomFreePositions(count, seed: 21)) land.AddGrassTuft(at.X, at.Y, lightColor, darkColor);
    }

    public static void AddGrassTuft(this Terrain land, float x, float y, SKColor lightColor, SKColor darkColor)
    {
        land.Pen.Fill(Oval(x + 3, y, 8, 2.6f), Hue.Ink.WithOpacity(0.14f));
        for (int blade = -2; blade <= 2; blade++)
            land.Pen.Line(OpenLine(x + blade * 1.6f, y, x + blade * 4, y - 9 + blade * blade), 2.6f, blade % 2 == 0 ? lightColor : darkColor);
    }

    public static void AddPebbles(this Terrain land, int count, SKColor color)
    {
        foreach (SKPoint at in GetRandomFreePositions(count, seed: 33))
        {
            float size = 1.6f + 2.2f * Noise.GetRandomAt((int)at.X, (int)at.Y);
            SKPath stone = Oval(at.X, at.Y, size * 1.2f, size * 0.9f);
            land.Pen.Fill(Oval(at.X + size, at.Y + 0.6f, size * 1.3f, size * 0.8f), Hue.Ink.WithOpacity(0.16f)).Fill(stone, color);
            land.Raise(stone, size * 0.8f, size * 0.7f);
        }
    }
}
