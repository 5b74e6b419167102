using System.Numerics;
using System.Runtime.InteropServices;
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>How far a point lies outside a shape, in units; negative inside. The origin is the part's middle, y points down.</summary>
internal delegate float Shape(Vector2 at);

/// <summary>Paints one part of a sheet from shapes, layer upon layer, with smooth edges.</summary>
internal sealed class Painter(int width, int height)
{
    /// <summary>Pixels for one unit.</summary>
    public const int Density = 2;

    private readonly Vector4[] _pixels = new Vector4[width * Density * height * Density];

    public int Width { get; } = width * Density;
    public int Height { get; } = height * Density;

    public Painter Fill(Shape shape, Rgba color) => Fill(shape, color, color);

    /// <summary>From one colour at the part's upper end to another at its lower end.</summary>
    public Painter Fill(Shape shape, Rgba top, Rgba bottom) => Paint(shape, top, bottom, 0.5f / Density);

    /// <summary>A stroke along the edge, half of it on either side.</summary>
    public Painter Line(Shape shape, float thickness, Rgba color) => Fill(at => MathF.Abs(shape(at)) - thickness / 2, color);

    /// <summary>Light along the inside of the upper edge, fading downwards.</summary>
    public Painter Rim(Shape shape, float thickness, float strength) => Fill(
        at => MathF.Max(shape(at), -shape(at with { Y = at.Y - thickness })), Rgba.White.WithAlpha(strength), Rgba.White.WithAlpha(0));

    /// <summary>The shadow it throws on what lies below.</summary>
    public Painter Shade(Shape shape, float down, float blur, float strength) =>
        Paint(at => shape(at with { Y = at.Y - down }), Rgba.Black.WithAlpha(strength), Rgba.Black.WithAlpha(strength), blur);

    /// <summary>Light that falls off to all sides.</summary>
    public Painter Shine(float radius) => Paint(at => at.Length() - radius / 2, Rgba.White, Rgba.White, radius / 2);

    /// <summary>Puts the part onto a sheet, its colours with straight alpha.</summary>
    public void CopyTo(Span<byte> sheet, int sheetWidth, int x, int y)
    {
        Span<Rgba> to = MemoryMarshal.Cast<byte, Rgba>(sheet);
        for (int row = 0; row < Height; row++)
            for (int column = 0; column < Width; column++)
            {
                Vector4 p = _pixels[row * Width + column];
                to[(y + row) * sheetWidth + x + column] = Rgba.From(p.X, p.Y, p.Z, p.W);
            }
    }

    /// <param name="edge">Half the width over which the edge goes from solid to clear, in units.</param>
    private Painter Paint(Shape shape, Rgba top, Rgba bottom, float edge)
    {
        for (int row = 0; row < Height; row++)
        {
            Rgba color = Rgba.Lerp(top, bottom, (row + 0.5f) / Height);
            for (int column = 0; column < Width; column++)
            {
                Vector2 at = new((column + 0.5f - Width / 2f) / Density, (row + 0.5f - Height / 2f) / Density);
                float solid = Math.Clamp(0.5f - shape(at) / (2 * edge), 0, 1) * color.Alpha;
                if (solid > 0) Lay(ref _pixels[row * Width + column], color, solid);
            }
        }
        return this;
    }

    /// <summary>One colour over another, both with straight alpha.</summary>
    private static void Lay(ref Vector4 below, Rgba color, float solid)
    {
        float total = solid + below.W * (1 - solid);
        Vector3 mixed = Vector3.Lerp(new(below.X, below.Y, below.Z), new Vector3(color.R, color.G, color.B) / 255, solid / total);
        below = new(mixed, total);
    }
}

/// <summary>The shapes that parts are made of.</summary>
internal static class Shapes
{
    public static Shape Disc(float radius) => at => at.Length() - radius;

    public static Shape Box(float width, float height, float radius = 0) => at =>
    {
        Vector2 beyond = Vector2.Abs(at) - new Vector2(width, height) / 2 + new Vector2(radius);
        return Vector2.Max(beyond, Vector2.Zero).Length() + MathF.Min(MathF.Max(beyond.X, beyond.Y), 0) - radius;
    };

    /// <summary>A box whose corners are cut inwards, as on carved frames.</summary>
    public static Shape Plaque(float width, float height, float notch) => at => MathF.Max(
        Box(width, height)(at), notch - Vector2.Distance(Vector2.Abs(at), new Vector2(width, height) / 2));

    public static Shape Diamond(float width, float height) => at =>
        (MathF.Abs(at.X) / width + MathF.Abs(at.Y) / height - 0.5f) * width * height / MathF.Sqrt(width * width + height * height);

    /// <summary>Two squares laid over each other: the eight-pointed star of the souk's tiles.</summary>
    public static Shape Star(float radius) => at =>
    {
        Vector2 turned = new Vector2(at.X - at.Y, at.X + at.Y) * 0.70710678f;
        float half = radius * 0.70710678f;
        Vector2 a = Vector2.Abs(at), b = Vector2.Abs(turned);
        return MathF.Min(MathF.Max(a.X, a.Y), MathF.Max(b.X, b.Y)) - half;
    };

    /// <summary>Points to the right.</summary>
    public static Shape Arrow(float width, float height) => at =>
    {
        Vector2 slope = Vector2.Normalize(new(height / 2, width));
        return MathF.Max(-at.X - width / 2, Vector2.Dot(new(at.X - width / 2, MathF.Abs(at.Y)), slope));
    };

    /// <summary>An ellipse.</summary>
    public static Shape Oval(float radiusX, float radiusY) => at =>
    {
        Vector2 radii = new(radiusX, radiusY), share = at / radii;
        float length = share.Length(), slope = (share / radii).Length();
        return slope < 1e-6f ? -MathF.Min(radiusX, radiusY) : length * (length - 1) / slope;
    };

    /// <summary>A ball that runs out into a tip so far above its middle.</summary>
    public static Shape Drop(float radius, float height, float tip = 1) => at =>
    {
        // The sides touch the ball where the lean says; above that line they rule, below it the ball does.
        float lean = (radius - tip) / height, upright = MathF.Sqrt(1 - lean * lean), x = MathF.Abs(at.X), y = -at.Y;
        float along = upright * y - lean * x;
        return along < 0 ? at.Length() - radius
            : along > upright * height ? new Vector2(x, y - height).Length() - tip
            : upright * x + lean * y - radius;
    };

    /// <summary>Clockwise round the origin.</summary>
    public static Shape Turn(this Shape shape, float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees / Angles.PerRadian);
        return at => shape(new(at.X * cos + at.Y * sin, at.Y * cos - at.X * sin));
    }

    /// <summary>Narrower, as if seen from the side.</summary>
    public static Shape Squeeze(this Shape shape, float by) => at => shape(at with { X = at.X / by }) * by;

    public static Shape Inside(this Shape a, Shape b) => at => MathF.Max(a(at), b(at));
    public static Shape Move(this Shape shape, float x, float y) => at => shape(at - new Vector2(x, y));
    public static Shape Or(this Shape a, Shape b) => at => MathF.Min(a(at), b(at));
    public static Shape Grow(this Shape shape, float by) => at => shape(at) - by;
}
