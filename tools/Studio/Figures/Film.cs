using System.Numerics;
using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Takes pictures of a figure as battles show it: in every pose from each drawn direction, its shadow apart.</summary>
internal sealed class Film
{
    /// <summary>A battle shows 480 units of its world in the 1024 of the interface's height.</summary>
    public const float InterfaceToWorld = 1024f / 480;

    /// <summary>Pixels for each interface unit. Shadows are soft and need few.</summary>
    public const float Sharp = 2, Soft = 0.5f;

    private const float Line = 2.1f;

    /// <summary>Smaller differences between the players' pictures come from light thrown about and are not worth their bytes.</summary>
    private const int Visible = 14;

    private readonly Figure _figure;
    private readonly Lazy<SKRect> _area;

    private readonly float _sharp;

    public Film(Figure figure, float pixelsPerUnit = Sharp) => (_figure, _sharp, _area) = (figure, pixelsPerUnit, new(FindArea));

    public Picture Take(string name, Pose pose, int direction)
    {
        (Camera camera, SKSizeI size, Vector2 pivot) = Set(_sharp, 0);
        return Develop(name, Surface.Trace(Sculpt(pose, direction), camera, size.Width, size.Height), _sharp) with { Pivot = pivot };
    }

    /// <summary>In the first player's colours, with a patch for the second's.</summary>
    public static Picture Develop(string name, Surface surface, float pixelsPerUnit = Sharp)
    {
        float line = Line * pixelsPerUnit / Sharp;
        Raster first = Photo.Develop(surface, TeamColors.Red, line), second = Photo.Develop(surface, TeamColors.Blue, line);
        return new(name, first) { Patches = Difference(first, second) is { } patch ? [(2, patch)] : [] };
    }

    /// <summary>What a shield adds to the picture of its bearer: it lies over that picture until the shield is lost.</summary>
    public Picture TakeShield(string name, Pose pose, int direction)
    {
        Picture without = Take(name, pose, direction), with = Take(name, pose.With(shield: 1), direction);
        Raster Second(Picture picture) => picture.Pixels.With(picture.Patches.Select(patch => patch.Pixels).FirstOrDefault());
        Raster? shield = Difference(without.Pixels, with.Pixels), second = Difference(with.Pixels, Second(with));
        if (shield == null)
        {
            // Hidden behind its bearer. A sheet keeps no empty pictures: one pixel is there, too faint to be seen.
            shield = new(with.Pixels.Width, with.Pixels.Height);
            shield.Colors[shield.Colors.Length / 2] = 0x02000000;
            second = null;
        }
        return with with { Pixels = shield, Patches = second == null ? [] : [(2, second)] };
    }

    public Picture TakeShadow(string name, Pose pose, int direction)
    {
        (Camera camera, SKSizeI size, Vector2 pivot) = Set(Soft, 0.35f);
        return new(name, GroundShadow.Cast(Sculpt(pose, direction), camera, size.Width, size.Height, isOverhead: true)) { Pivot = pivot };
    }

    private Sculpture Sculpt(Pose pose, int direction)
    {
        var clay = new Sculpture();
        using (clay.At(0, 0, 0, turn: Figure.Turn(direction, _figure.Directions))) _figure.Build(clay, pose);
        return clay;
    }

    /// <summary>The second player's picture where it looks different.</summary>
    private static Raster? Difference(Raster first, Raster second)
    {
        var patch = new Raster(first.Width, first.Height);
        bool differs = false;
        for (int i = 0; i < first.Pixels.Length; i += 4)
        {
            int most = 0;
            for (int part = 0; part < 3; part++) most = Math.Max(most, Math.Abs(first.Pixels[i + part] - second.Pixels[i + part]));
            if (most * second.Pixels[i + 3] < Visible * 255) continue;
            patch.Colors[i / 4] = second.Colors[i / 4];
            differs = true;
        }
        return differs ? patch : null;
    }

    /// <summary>A camera for that many pixels an interface unit, the picture's size, and where in it the ground under the figure is.</summary>
    private (Camera Camera, SKSizeI Size, Vector2 Pivot) Set(float pixelsPerUnit, float margin)
    {
        float scale = pixelsPerUnit * _figure.Scale;
        SKRect area = SKRect.Inflate(_area.Value, margin, margin);
        var pixels = new SKRectI((int)MathF.Floor(area.Left * scale) - 3, (int)MathF.Floor(area.Top * scale) - 3,
            (int)MathF.Ceiling(area.Right * scale) + 3, (int)MathF.Ceiling(area.Bottom * scale) + 3);
        var camera = new Camera(Camera.BattleTilt, Vector3.Zero, pixels.Width / scale);
        Vector3 middle = camera.Right * (pixels.MidX / scale) + camera.Up * (pixels.MidY / scale);
        return (camera with { Target = middle }, pixels.Size, new(-pixels.Left / (float)pixels.Width, -pixels.Top / (float)pixels.Height));
    }

    /// <summary>What all poses together take up, in the figure's measures with y up: whoever jumps or swings a sword is never cut off.</summary>
    private SKRect FindArea()
    {
        var camera = new Camera(Camera.BattleTilt, Vector3.Zero, 1);
        var area = new SKRect(-0.1f, -0.1f, 0.1f, 0.1f);
        foreach (Move move in _figure.Moves)
            for (int frame = 0; frame < move.Frames; frame++)
                for (int direction = 1; direction <= _figure.Directions; direction++)
                    foreach (Primitive solid in Sculpt(move.Frame(frame), direction).Primitives)
                    {
                        if (solid.Operation != Operation.Add) continue;
                        float x = Vector3.Dot(solid.Middle, camera.Right), y = Vector3.Dot(solid.Middle, camera.Up);
                        // Softly joined solids bulge a little.
                        float reach = solid.Reach + solid.Softness / 3;
                        area.Union(new SKRect(x - reach, y - reach, x + reach, y + reach));
                    }
        return area;
    }
}
