using System.Numerics;

namespace Wadi.Studio;

/// <summary>
/// What the camera sees of a sculpture, sample by sample, before any colour: so a second team's picture costs only the
/// lighting.
/// </summary>
public sealed class Surface
{
    internal const float Nothing = 1e4f;

    internal Surface(Sculpture sculpture, Camera camera, int width, int height, int samples)
    {
        (Solids, Clays, Camera) = ([.. sculpture.Primitives], [.. sculpture.Clays], camera);
        (PictureWidth, PictureHeight, Samples) = (width, height, samples);
        (Width, Height) = (width * samples, height * samples);
        int count = Width * Height;
        Depth = new float[count];
        Normals = new Vector3[count];
        Openness = new float[count];
        Sunlight = new float[count];
        Owners = new short[count];
        Array.Fill(Depth, Nothing);
    }

    internal Primitive[] Solids { get; }
    internal Clay[] Clays { get; }
    internal Camera Camera { get; }

    /// <summary>In pixels of the finished picture; each has so many samples across and down.</summary>
    internal int PictureWidth { get; }
    internal int PictureHeight { get; }
    internal int Samples { get; }

    internal int Width { get; }
    internal int Height { get; }
    internal float SampleSize => Camera.Width / Width;

    /// <summary>How far before the target's plane the lines of sight begin; depths are counted from there.</summary>
    internal float Start { get; set; }
    internal float[] Depth { get; }
    internal Vector3[] Normals { get; }

    /// <summary>How little is around: corners and folds are near 0.</summary>
    internal float[] Openness { get; }
    internal float[] Sunlight { get; }

    /// <summary>The solid that shows, whose clay it is.</summary>
    internal short[] Owners { get; }

    /// <summary>Looks at the sculpture. The picture's width is that of the camera; more samples make smoother edges.</summary>
    public static Surface Trace(Sculpture sculpture, Camera camera, int width, int height, int samples = 3)
    {
        var surface = new Surface(sculpture, camera, width, height, samples);
        new Tracer(surface).Run();
        return surface;
    }

    /// <summary>Takes away all that lies deeper than a height, as for somebody who rises out of the ground.</summary>
    public void Bury(float height)
    {
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++)
                if (!IsEmpty(y * Width + x) && At(x, y).Y < height) Depth[y * Width + x] = Nothing;
    }

    /// <summary>Where in the world the sample lies that is seen there.</summary>
    internal Vector3 At(int x, int y)
    {
        Vector2 plane = OnPlane(x + 0.5f, y + 0.5f);
        return Camera.Target + Camera.Right * plane.X + Camera.Up * plane.Y + Camera.Back * (Start - Depth[y * Width + x]);
    }

    internal bool IsEmpty(int index) => Depth[index] >= Nothing;

    /// <summary>Where a sample lies in the plane through the camera's target, in world units right and up of it.</summary>
    internal Vector2 OnPlane(float x, float y) => new((x - Width / 2f) * SampleSize, (Height / 2f - y) * SampleSize);

    /// <summary>What is visible, as left, bottom, right and top on that plane.</summary>
    internal (Vector2 Least, Vector2 Most) Bounds()
    {
        (Vector2 least, Vector2 most) = (new(float.MaxValue), new(float.MinValue));
        for (int y = 0; y < Height; y++)
            for (int x = 0; x < Width; x++)
                if (!IsEmpty(y * Width + x))
                    (least, most) = (Vector2.Min(least, OnPlane(x, y + 1)), Vector2.Max(most, OnPlane(x + 1, y)));
        return (least, most);
    }
}
