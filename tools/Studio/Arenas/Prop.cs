using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Something of clay that stands about: where, how many units high one of its measures is, and how far it is turned.</summary>
internal sealed record Prop(Action<Sculpture> Build, float X, float Y, float Size = 30, float Turn = 0, bool Blue = false)
{
    private const float ShadowDetail = 0.5f;

    /// <summary>Draws it with its shadow on the ground.</summary>
    public void Draw(Pen pen, float pixelsPerUnit)
    {
        var clay = new Sculpture();
        using (clay.At(0, 0, 0, turn: Turn)) Build(clay);
        var shadow = Standing.Shadow(clay, Size * ShadowDetail);
        pen.Image(GroundShadow.Cast(clay, shadow.Camera, shadow.Size.Width, shadow.Size.Height).ToImage(), Place(shadow, ShadowDetail));
        var standing = Standing.Picture(clay, Size * pixelsPerUnit);
        var surface = Surface.Trace(clay, standing.Camera, standing.Size.Width, standing.Size.Height);
        pen.Image(Photo.Develop(surface, Blue ? TeamColors.Blue : TeamColors.Red, pixelsPerUnit * 1.05f).ToImage(), Place(standing, pixelsPerUnit));
    }

    private SKRect Place(Standing standing, float pixelsPerUnit) => SKRect.Create(X - standing.Origin.X / pixelsPerUnit, Y - standing.Origin.Y / pixelsPerUnit,
        standing.Size.Width / pixelsPerUnit, standing.Size.Height / pixelsPerUnit);
}
