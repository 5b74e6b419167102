using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Flashes, sparks, rings and rays: white, to be coloured in the game.</summary>
internal static class Lights
{
    private static readonly SKColor White = Hue.White, Shade = Hue.Of(0xE2D2DC);

    public static IEnumerable<Sketch> All =>
    [
        Flat("Glow", 64, pen => pen.Glow(0, 0, 32, White)),
        Flat("Streak", 64, pen => pen.Fill(Soften(Polygon(0, -31, 5, 8, 3, 28, 0, 31, -3, 28, -5, 8), 3), White)),
        Flat("Twinkle", 64, pen => pen.Glow(0, 0, 16, White.Fade(0.7f)).Fill(Spikes(4, 31, 5), White)),
        Flat("Hit", 96, pen => pen.Fill(Spikes(9, 46, 21, 0.3f), White)),
        Flat("Dot", 24, pen => pen.Fill(Disc(0, 0, 11), White)),
        Flat("Rays", 256, Rays),
        .. Enumerable.Range(0, 7).Select(frame => Flat("Wave_" + frame, 160, pen => Wave(pen, frame / 7f))),
        Flat("Ring", 160, pen => pen.Line(Disc(0, 0, 70), 12, White.Fade(0.35f)).Line(Disc(0, 0, 72), 5, White)),
        Flat("Shine", 160, pen => pen.Glow(0, 0, 79, White.Fade(0.75f)).Fill(Disc(0, 0, 66), White.Fade(0.2f))),
        Flat("Arc", 64, Arc),
    ];

    /// <summary>A square picture of so many pixels round (0, 0).</summary>
    public static Sketch Flat(string name, int size, Action<Pen> draw) => new(name, () => new(name, Raster.Paint(Box(-size / 2, -size / 2, size, size), 1, draw)));

    /// <summary>A star whose points differ by the share given.</summary>
    public static SKPath Spikes(int count, float reach, float waist, float uneven = 0)
    {
        Span<float> points = stackalloc float[count * 4];
        for (int i = 0; i < 2 * count; i++)
        {
            float angle = i * MathF.PI / count, at = i % 2 == 1 ? waist : reach * (1 - uneven * (i * 5 % 7) / 6f);
            (points[2 * i], points[2 * i + 1]) = (at * MathF.Sin(angle), -at * MathF.Cos(angle));
        }
        return Soften(Polygon(points), 3);
    }

    /// <summary>A shock wave: it grows quickly at first and wears thin from within.</summary>
    private static void Wave(Pen pen, float time)
    {
        float reach = 78 * (1 - MathF.Pow(1 - 0.3f - 0.7f * time, 2)), hollow = reach * (0.35f + 0.63f * MathF.Pow(time, 0.6f));
        pen.Fill(Disc(0, 0, reach).Without(Disc(0, 0, hollow)), Shade).Fill(Disc(0, 0, reach).Without(Disc(0, 0, hollow + (reach - hollow) * 0.45f)), White);
    }

    private static void Rays(Pen pen)
    {
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(new(0, 0), 127, [White.Fade(0.95f), White.Fade(0.45f), White.Fade(0)], [0.1f, 0.5f, 1], SKShaderTileMode.Clamp);
        for (int i = 0; i < 12; i++)
        {
            float half = i % 2 == 0 ? 0.13f : 0.07f, reach = i % 2 == 0 ? 126 : 104, angle = i * MathF.Tau / 12;
            pen.Canvas.DrawPath(Polygon(0, 0, reach * MathF.Sin(angle - half), reach * MathF.Cos(angle - half), reach * MathF.Sin(angle + half), reach * MathF.Cos(angle + half)), paint);
        }
    }

    /// <summary>The cross-section of lightning, laid along lines.</summary>
    private static void Arc(Pen pen)
    {
        for (int i = 6; i > 0; i--) pen.Fill(Box(-40, -i * 5, 80, i * 10), White.Fade(0.1f));
        pen.Fill(Box(-40, -9, 80, 18), White);
    }
}
