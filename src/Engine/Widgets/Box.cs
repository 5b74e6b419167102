using System.Numerics;

namespace Wadi.Engine;

/// <summary>A plain rectangle, in one colour or in several that pass into one another.</summary>
public sealed class Box : Widget
{
    /// <summary>Colours from the upper edge (0) to the lower one (1), or across; the widget's own colour lies over them.</summary>
    public Gradient? Shade { get; set; }

    /// <summary>The colours run from left to right.</summary>
    public bool IsAcross { get; set; }

    protected internal override void Draw(DrawList list)
    {
        AtlasSprite solid = Application.Atlases.Solid;
        // One point of it is enough, and nothing beside it can shine in.
        Vector2 point = solid.UvAt(new(0.5f));
        Rect uv = new(point.X, point.Y, 0, 0), area = Area;
        if (Shade == null)
        {
            list.Add(solid.Texture, area, uv, Color);
            return;
        }
        float from = 0;
        Rgba first = Shade.At(0);
        foreach ((float time, Rgba color) in Shade.Keys)
        {
            if (time > from) Add(list, solid.Texture, uv, area, from, time, first, color);
            (from, first) = (Math.Max(0, time), color);
        }
        if (from < 1) Add(list, solid.Texture, uv, area, from, 1, first, first);
    }

    private void Add(DrawList list, Texture texture, Rect uv, Rect area, float from, float to, Rgba first, Rgba last)
    {
        (first, last) = (first * Color, last * Color);
        if (IsAcross) list.Add(texture, new(area.X + from * area.Width, area.Y, (to - from) * area.Width, area.Height), uv, Corners.Across(first, last));
        else list.Add(texture, new(area.X, area.EndY - to * area.Height, area.Width, (to - from) * area.Height), uv, Corners.Down(first, last));
    }
}
