using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Pictures of flashes, sparks, rings and rays. They are white, and the game colours them.</summary>
internal static class LightEffectPictures
{
    private static readonly SKColor White = Hue.White, Shade = Hue.FromRgb(0xE2D2DC);

    public static IEnumerable<LazyPicture> All =>
    [
        MakeSquarePicture("Glow", 64, pen => pen.DrawGlow(0, 0, 32, White)),
        MakeSquarePicture("Streak", 64, pen => pen.Fill(RoundCorners(Polygon(0, -31, 5, 8, 3, 28, 0, 31, -3, 28, -5, 8), 3), White)),
        MakeSquarePicture("Twinkle", 64, pen => pen.DrawGlow(0, 0, 16, White.WithOpacity(0.7f)).Fill(MakeSpikyStar(4, 31, 5), White)),
        MakeSquarePicture("Hit", 96, pen => pen.DrawOutline(MakeSpikyStar(9, 44, 21, 0.3f), 2.2f).Fill(MakeSpikyStar(9, 44, 21, 0.3f), White)),
        MakeSquarePicture("Heart", 64, pen => pen.Fill(MakeSpikyStar(9, 30, 14, 0.3f), White)),
        MakeSquarePicture("Dot", 24, pen => pen.Fill(Disc(0, 0, 11), White)),
        MakeSquarePicture("Rays", 256, DrawLightRays),
        MakeSquarePicture("Halo", 128, pen => FillWithRadialFade(pen, Disc(0, 0, 63), 63, (0, 0.12f), (0.3f, 0.2f), (0.52f, 0.8f), (0.7f, 0.45f), (1, 0))),
        .. Enumerable.Range(0, 7).Select(frame => MakeSquarePicture("Wave_" + frame, 160, pen => DrawShockWave(pen, frame / 7f))),
        MakeSquarePicture("Ring", 160, pen => pen.Line(Disc(0, 0, 70), 12, White.WithOpacity(0.35f)).Line(Disc(0, 0, 72), 5, White)),
        MakeSquarePicture("Shine", 160, pen => pen.DrawGlow(0, 0, 79, White.WithOpacity(0.75f)).Fill(Disc(0, 0, 66), White.WithOpacity(0.2f))),
        new("Shaft", () => new("Shaft", Raster.Paint(Box(-32, -8, 64, 16), 1, DrawBeamGlow)) { Pivot = new(0.5f, 0), HasEdgeColoredBorder = true }),
        MakeSquarePicture("Sound", 64, DrawSoundWaves),
    ];

    /// <summary>Creates a square picture with the given size in pixels. Its centre is at (0, 0).</summary>
    public static LazyPicture MakeSquarePicture(string name, int sizePixels, Action<Pen> draw) =>
        new(name, () => new(name, Raster.Paint(Box(-sizePixels / 2, -sizePixels / 2, sizePixels, sizePixels), 1, draw)));

    /// <summary>Returns a star. "unevenness" is the fraction by which the lengths of its points differ.</summary>
    public static SKPath MakeSpikyStar(int spikeCount, float outerRadius, float innerRadius, float unevenness = 0)
    {
        Span<float> points = stackalloc float[spikeCount * 4];
        for (int i = 0; i < 2 * spikeCount; i++)
        {
            float angle = i * MathF.PI / spikeCount, radius = i % 2 == 1 ? innerRadius : outerRadius * (1 - unevenness * (i * 5 % 7) / 6f);
            (points[2 * i], points[2 * i + 1]) = (radius * MathF.Sin(angle), -radius * MathF.Cos(angle));
        }
        return RoundCorners(Polygon(points), 3);
    }

    /// <summary>Draws a shock wave. It grows fast at first and becomes thinner from the inside.</summary>
    private static void DrawShockWave(Pen pen, float progress)
    {
        float outerRadius = 78 * (1 - MathF.Pow(1 - 0.3f - 0.7f * progress, 2)), innerEdge = outerRadius * (0.35f + 0.63f * MathF.Pow(progress, 0.6f));
        void FillRing(float innerRadius, SKColor color) => pen.Fill(Disc(0, 0, outerRadius).Subtract(Disc(0, 0, innerRadius)), color);
        FillRing(innerEdge, Shade);
        FillRing(innerEdge + (outerRadius - innerEdge) * 0.45f, White);
    }

    /// <summary>Draws rays that are transparent in the centre, so that they seem to come from behind the object in front of them.</summary>
    private static void DrawLightRays(Pen pen)
    {
        for (int i = 0; i < 12; i++)
        {
            float half = i % 2 == 0 ? 0.13f : 0.07f, reach = i % 2 == 0 ? 126 : 104, angle = i * MathF.Tau / 12;
            ((float sin, float cos), (float sin2, float cos2)) = (MathF.SinCos(angle - half), MathF.SinCos(angle + half));
            FillWithRadialFade(pen, Polygon(0, 0, reach * sin, reach * cos, reach * sin2, reach * cos2), reach, (0.2f, 0), (0.5f, 0.85f), (1, 0));
        }
    }

    /// <summary>Fills a shape with white. The opacity depends on the distance from the centre.</summary>
    private static void FillWithRadialFade(Pen pen, SKPath shape, float radius, params (float Position, float Alpha)[] stops)
    {
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(
            new(0, 0), radius, [.. stops.Select(stop => White.WithOpacity(stop.Alpha))], [.. stops.Select(stop => stop.Position)], SKShaderTileMode.Clamp);
        pen.Canvas.DrawPath(shape, paint);
    }

    private static void DrawSoundWaves(Pen pen)
    {
        SKPath arc = BuildPath(path => path.AddArc(Box(-33, -20, 66, 66), 218, 104));
        pen.Line(arc, 12, Hue.Ink).Line(arc, 8, White);
    }

    /// <summary>Draws the glow around a beam. The game stretches it along the beam.</summary>
    private static void DrawBeamGlow(Pen pen)
    {
        for (int i = 6; i > 0; i--) pen.Fill(Box(-i * 5, -8, i * 10, 16), White.WithOpacity(0.12f));
    }
}
