using System.Numerics;

namespace Wadi.Studio;

/// <summary>Photographs a sculpture so that all of it fills the picture.</summary>
public static class ClayPicture
{
    private const int RoughSize = 96;

    /// <summary>The picture is so many pixels wide and high; the sculpture touches its nearer pair of edges.</summary>
    public static Raster Take(Sculpture sculpture, int size, float tilt, TeamColors team, float line, int samples = 3)
    {
        Camera camera = Frame(sculpture, tilt, size, line + 1);
        return Photo.Develop(Surface.Trace(sculpture, camera, size, size, samples), team, line);
    }

    /// <summary>A camera that sees the whole sculpture in a square picture, with so many pixels free round it.</summary>
    public static Camera Frame(Sculpture sculpture, float tilt, int size, float margin)
    {
        float reach = sculpture.Primitives.Where(solid => solid.Operation != Operation.Paint).Max(solid => solid.Middle.Length() + solid.Reach);
        var rough = new Camera(tilt, Vector3.Zero, 2.1f * reach);
        (Vector2 least, Vector2 most) = Surface.Trace(sculpture, rough, RoughSize, RoughSize, 1).Bounds();
        Vector2 middle = (least + most) / 2, extent = most - least;
        float width = MathF.Max(extent.X, extent.Y) * size / (size - 2 * margin);
        return new(tilt, rough.Right * middle.X + rough.Up * middle.Y, width);
    }
}
