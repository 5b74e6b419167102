using System.Numerics;

namespace Wadi.Studio;

/// <summary>Photographs a sculpture so that all of it fills the picture.</summary>
public static class ClayPicture
{
    private const int RoughSize = 128;

    /// <summary>The picture is so many pixels wide and high; the sculpture touches its nearer pair of edges.</summary>
    public static Raster Take(Sculpture sculpture, int size, float tilt, TeamColors team, float line, int samples = 3)
    {
        Camera camera = Frame([sculpture], tilt, size, line + 1);
        return Photo.Develop(Surface.Trace(sculpture, camera, size, size, samples), team, line);
    }

    /// <summary>
    /// A camera that sees all of every sculpture in a square picture, with so many pixels free round them: for a figure that
    /// moves, give all its poses, or it will lose the tip of its sword.
    /// </summary>
    public static Camera Frame(IReadOnlyList<Sculpture> poses, float tilt, int size, float margin)
    {
        float reach = poses.Max(pose => pose.Primitives.Where(solid => solid.Operation != Operation.Paint)
            .Max(solid => solid.Middle.Length() + solid.Reach));
        var rough = new Camera(tilt, Vector3.Zero, 2.1f * reach);
        (Vector2 least, Vector2 most) = (new(float.MaxValue), new(float.MinValue));
        foreach (Sculpture pose in poses)
        {
            (Vector2 low, Vector2 high) = Surface.Trace(pose, rough, RoughSize, RoughSize, 1).Bounds();
            (least, most) = (Vector2.Min(least, low), Vector2.Max(most, high));
        }
        // A rough sample may miss an edge by its own width.
        Vector2 middle = (least + most) / 2, extent = most - least + new Vector2(rough.Width / RoughSize);
        float width = MathF.Max(extent.X, extent.Y) * size / (size - 2 * margin);
        return new(tilt, rough.Right * middle.X + rough.Up * middle.Y, width);
    }
}
