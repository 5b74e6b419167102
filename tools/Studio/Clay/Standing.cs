using System.Numerics;
using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// A picture just large enough for a sculpture that stands on the ground, or for its shadow: the camera for it, its size in
/// pixels, and where the origin lies on it, in pixels from its upper left corner.
/// </summary>
internal readonly record struct Standing(Camera Camera, SKSizeI Size, SKPoint Origin)
{
    /// <summary>How far to the right a shadow reaches for each measure of height, with its soft edge.</summary>
    private const float ShadowReach = 0.45f;

    /// <summary>The origin as a share of the picture from its lower left corner.</summary>
    public Vector2 Pivot => new(Origin.X / Size.Width, 1 - Origin.Y / Size.Height);

    /// <summary>So many pixels for each of the sculpture's measures, and some free round it.</summary>
    public static Standing Picture(Sculpture clay, float pixels, float margin = 3) => Frame(clay, pixels, margin, isShadow: false);

    public static Standing Shadow(Sculpture clay, float pixels) => Frame(clay, pixels, 0.4f * pixels, isShadow: true);

    private static Standing Frame(Sculpture clay, float pixels, float margin, bool isShadow)
    {
        var camera = new Camera(Camera.BattleTilt, Vector3.Zero, 1);
        SKRect area = Area(clay, camera, isShadow);
        int left = (int)MathF.Floor(area.Left * pixels - margin), top = (int)MathF.Floor(area.Top * pixels - margin);
        var size = new SKSizeI((int)MathF.Ceiling(area.Right * pixels + margin) - left, (int)MathF.Ceiling(area.Bottom * pixels + margin) - top);
        Vector3 middle = camera.Right * ((left + size.Width / 2f) / pixels) - camera.Up * ((top + size.Height / 2f) / pixels);
        return new(new(Camera.BattleTilt, middle, size.Width / pixels), size, new(-left, -top));
    }

    /// <summary>What it takes up on the screen, in its own measures round its foot, y down.</summary>
    private static SKRect Area(Sculpture clay, Camera camera, bool isShadow)
    {
        SKRect area = default;
        foreach (Primitive solid in clay.Primitives)
        {
            if (solid.Operation != Operation.Add) continue;
            Vector3 middle = isShadow ? solid.Middle with { X = solid.Middle.X + ShadowReach * solid.Middle.Y, Y = 0 } : solid.Middle;
            float x = Vector3.Dot(middle, camera.Right), y = -Vector3.Dot(middle, camera.Up);
            area.Union(new SKRect(x - solid.Reach, y - solid.Reach, x + solid.Reach, y + solid.Reach));
        }
        return area;
    }
}
