using System.Numerics;

namespace Wadi.Studio;

/// <summary>Pictures of clay that changes over time, all from the same place, so that they can be leafed through.</summary>
internal static class Flipbook
{
    /// <summary>Named by their numbers from 0. The time runs from 0 to nearly 1.</summary>
    /// <param name="reach">From the middle to each edge, in the clay's measures.</param>
    public static IEnumerable<Sketch> Of(string name, int frames, int pixels, float reach, float line, Action<Sculpture, float> build) =>
        Enumerable.Range(0, frames).Select(frame => One(name + frame, pixels, reach, line, clay => build(clay, frame / (float)frames)));

    public static Sketch One(string name, int pixels, float reach, float line, Action<Sculpture> build) => new(name, () =>
    {
        var clay = new Sculpture();
        build(clay);
        return new(name, Photo.Develop(Surface.Trace(clay, new(0, Vector3.Zero, 2 * reach), pixels, pixels), TeamColors.Red, line));
    });
}
