using System.Numerics;
using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Something of clay that stands about: where, how many units high one of its measures is, and how far it is turned.</summary>
internal sealed record Prop(Action<Sculpture> Build, float X, float Y, float Size = 30, float Turn = 0, bool Blue = false)
{
    private const float ShadowDetail = 0.5f;

    /// <summary>How far to the right a shadow reaches for each measure of height, with its soft edge.</summary>
    private const float ShadowReach = 0.45f;

    /// <summary>Draws it with its shadow on the ground.</summary>
    public void Draw(Pen pen, float pixelsPerUnit)
    {
        var clay = new Sculpture();
        using (clay.At(0, 0, 0, turn: Turn)) Build(clay);
        (Camera camera, SKRect place, SKSizeI pixels) = Frame(Area(clay, isShadow: true), ShadowDetail, margin: 0.4f);
        pen.Image(GroundShadow.Cast(clay, camera, pixels.Width, pixels.Height).ToImage(), place);
        (camera, place, pixels) = Frame(Area(clay, isShadow: false), pixelsPerUnit, margin: 0.05f);
        Raster picture = Photo.Develop(Surface.Trace(clay, camera, pixels.Width, pixels.Height), Blue ? TeamColors.Blue : TeamColors.Red, pixelsPerUnit * 1.05f);
        pen.Image(picture.ToImage(), place);
    }

    private (Camera Camera, SKRect Place, SKSizeI Pixels) Frame(SKRect area, float pixelsPerUnit, float margin)
    {
        area = SKRect.Inflate(area, margin, margin);
        float scale = Size * pixelsPerUnit;
        var pixels = new SKSizeI((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale));
        var camera = new Camera(Camera.BattleTilt, Vector3.Zero, pixels.Width / scale);
        (float width, float height) = (pixels.Width / scale, pixels.Height / scale);
        camera = camera with { Target = camera.Right * (area.Left + width / 2) + camera.Up * (-area.Top - height / 2) };
        return (camera, SKRect.Create(X + area.Left * Size, Y + area.Top * Size, width * Size, height * Size), pixels);
    }

    /// <summary>What it or its shadow takes up on the screen, in its own measures round its foot, y down.</summary>
    private static SKRect Area(Sculpture clay, bool isShadow)
    {
        var camera = new Camera(Camera.BattleTilt, Vector3.Zero, 1);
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
