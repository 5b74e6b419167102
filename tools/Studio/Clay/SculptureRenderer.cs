using System.Numerics;

namespace Wadi.Studio;

/// <summary>Draws a sculpture so that it fills the whole picture.</summary>
public static class SculptureRenderer
{
    private const int PreviewSizePixels = 128;

    /// <summary>
    /// Draws a sculpture in a square picture with the given size in pixels. The sculpture fills either the full width or the full height.
    /// </summary>
    public static Raster Render(Sculpture sculpture, int sizePixels, float tiltDegrees, TeamColors team, float outlineWidth, int samples = 3)
    {
        Camera camera = FitCamera([sculpture], tiltDegrees, sizePixels, outlineWidth + 1);
        return SurfaceRenderer.Render(TracedSurface.Trace(sculpture, camera, sizePixels, sizePixels, samples), team, outlineWidth);
    }

    /// <summary>
    /// Returns a camera that shows all given sculptures completely in a square picture, with a margin in pixels. For an animated figure,
    /// pass all its poses. Otherwise parts such as the tip of a sword can be cut off.
    /// </summary>
    public static Camera FitCamera(IReadOnlyList<Sculpture> poses, float tiltDegrees, int sizePixels, float marginPixels)
    {
        float reach = poses.Max(pose => pose.Solids.Where(solid => solid.Operation != SolidOperation.Paint)
            .Max(solid => solid.BoundingSphereCenter.Length() + solid.BoundingSphereRadius));
        var previewCamera = new Camera(tiltDegrees, Vector3.Zero, 2.1f * reach);
        (Vector2 min, Vector2 max) = (new(float.MaxValue), new(float.MinValue));
        foreach (Sculpture pose in poses)
        {
            (Vector2 poseMin, Vector2 poseMax) = TracedSurface.Trace(pose, previewCamera, PreviewSizePixels, PreviewSizePixels, 1).GetVisibleBounds();
            (min, max) = (Vector2.Min(min, poseMin), Vector2.Max(max, poseMax));
        }
        // The bounds were measured in a small preview and can be wrong by one of its pixels.
        Vector2 middle = (min + max) / 2, extent = max - min + new Vector2(previewCamera.VisibleWidth / PreviewSizePixels);
        float width = MathF.Max(extent.X, extent.Y) * sizePixels / (sizePixels - 2 * marginPixels);
        return new(tiltDegrees, previewCamera.Right * middle.X + previewCamera.Up * middle.Y, width);
    }
}
