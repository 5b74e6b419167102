using System.Numerics;

namespace Wadi.Engine;

/// <summary>Where drawing is allowed: an upright area in device pixels, with the width of the edge over which things fade out at its sides.</summary>
public readonly record struct ClipRegion(Rect Area, Vector2 Soft = default)
{
    /// <summary>What both let through. The softer edge wins.</summary>
    public ClipRegion Intersect(ClipRegion o) => new(Area.Intersect(o.Area), Vector2.Max(Soft, o.Soft));

    internal float Fade(Vector2 p) => Edge(p.X, Area.X, Area.EndX, Soft.X) * Edge(p.Y, Area.Y, Area.EndY, Soft.Y);

    private static float Edge(float p, float from, float to, float soft) =>
        soft <= 0 ? 1 : Math.Clamp(Math.Min(p - from, to - p) / soft, 0, 1);
}
