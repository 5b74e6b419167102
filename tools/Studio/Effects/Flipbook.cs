namespace Wadi.Studio;

/// <summary>Pictures of clay that changes over time, all from the same place, so that they can be leafed through.</summary>
internal static class Flipbook
{
    /// <summary>Named by their numbers from 0. The time runs from 0 to nearly 1.</summary>
    /// <param name="reach">From the middle to each edge, in the clay's measures.</param>
    /// <param name="foot">How high above the lower edge the picture's own place is, as a share of it.</param>
    public static IEnumerable<Sketch> Of(
        string name, int frames, int pixels, float reach, float line, Action<Sculpture, float> build, float foot = 0.5f) =>
        Enumerable.Range(0, frames).Select(frame => One(name + frame, pixels, reach, line, clay => build(clay, frame / (float)frames), foot));

    public static Sketch One(string name, int pixels, float reach, float line, Action<Sculpture> build, float foot = 0.5f) => new(name, () =>
    {
        var clay = new Sculpture();
        build(clay);
        var camera = new Camera(0, new(0, reach * (1 - 2 * foot), 0), 2 * reach);
        return new(name, Photo.Develop(Surface.Trace(clay, camera, pixels, pixels), TeamColors.Red, line)) { Pivot = new(0.5f, foot) };
    });
}
