using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// Object that decorates an arena, such as a palm. Its position is in interface units, its size in interface units per sculpture unit, and
/// its rotation in degrees.
/// </summary>
/// <param name="IsBlue">Whether parts in a player's colour are blue like the opponent's troops. Otherwise they are red.</param>
internal sealed record Decoration(Action<Sculpture> Build, float X, float Y, float Scale = 30, float Turn = 0, bool IsBlue = false)
{
    private const float ShadowPixelsPerUnit = 0.5f, ShadowStrength = 0.75f;

    /// <summary>
    /// Returns the pictures of the object's shadow and of the object itself, each with the area that it covers in the arena.
    /// </summary>
    public (Raster Picture, SKRect Area)[] Render(float pixelsPerUnit)
    {
        var clay = new Sculpture();
        using (clay.At(0, 0, 0, turn: Turn)) Build(clay);
        var shadowFrame = SculptureFraming.ForShadow(clay, Scale * ShadowPixelsPerUnit);
        var frame = SculptureFraming.ForSculpture(clay, Scale * pixelsPerUnit);
        var surface = TracedSurface.Trace(clay, frame.Camera, frame.PictureSize.Width, frame.PictureSize.Height);
        return
        [
            (GroundShadowRenderer.Render(clay, shadowFrame.Camera, shadowFrame.PictureSize.Width, shadowFrame.PictureSize.Height)
                .Tint(Hue.Ink, 0, ShadowStrength),
                GetCoveredArea(shadowFrame, ShadowPixelsPerUnit)),
            (SurfaceRenderer.Render(surface, IsBlue ? TeamColors.Blue : TeamColors.Red, pixelsPerUnit * 1.05f), GetCoveredArea(frame, pixelsPerUnit)),
        ];
    }

    private SKRect GetCoveredArea(SculptureFraming frame, float pixelsPerUnit) =>
        SKRect.Create(X - frame.GroundPoint.X / pixelsPerUnit, Y - frame.GroundPoint.Y / pixelsPerUnit,
            frame.PictureSize.Width / pixelsPerUnit, frame.PictureSize.Height / pixelsPerUnit);
}
