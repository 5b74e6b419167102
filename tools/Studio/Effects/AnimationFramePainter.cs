namespace Wadi.Studio;

/// <summary>Creates the frames of an animation as separate pictures. All frames have the same camera.</summary>
internal static class AnimationFramePainter
{
    /// <summary>
    /// Creates the frames. Their names end with their numbers, counted from 0. The builder's time parameter runs from 0 to just below 1.
    /// </summary>
    /// <param name="visibleRadius">Distance from the picture's centre to its edges in sculpture units.</param>
    /// <param name="pivotHeight">Height of the pivot above the lower edge, as a fraction of the picture's height.</param>
    public static IEnumerable<LazyPicture> MakeFrames(
        string namePrefix, int frameCount, int sizePixels, float visibleRadius, float outlineWidth, Action<Sculpture, float> build, float pivotHeight = 0.5f) =>
        Enumerable.Range(0, frameCount).Select(frame =>
            MakeFramePicture(namePrefix + frame, sizePixels, visibleRadius, outlineWidth, clay => build(clay, frame / (float)frameCount),
            pivotHeight));

    public static LazyPicture MakeFramePicture(
        string name, int sizePixels, float visibleRadius, float outlineWidth, Action<Sculpture> build, float pivotHeight = 0.5f) => new(name, () =>
    {
        var clay = new Sculpture();
        build(clay);
        var camera = new Camera(0, new(0, visibleRadius * (1 - 2 * pivotHeight), 0), 2 * visibleRadius);
        var surface = TracedSurface.Trace(clay, camera, sizePixels, sizePixels);
        return new(name, SurfaceRenderer.Render(surface, TeamColors.Red, outlineWidth)) { Pivot = new(0.5f, pivotHeight) };
    });
}
