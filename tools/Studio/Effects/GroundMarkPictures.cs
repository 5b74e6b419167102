using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Pictures of marks that effects leave on the ground for a while.
/// They are drawn from directly above, and the game lays them flat on the ground.
/// </summary>
internal static class GroundMarkPictures
{
    public static IEnumerable<LazyPicture> All =>
    [
        LightEffectPictures.MakeSquarePicture("Scorch", 160,
            pen => pen.Fill(MakeWavyCircle(13, 74, 0.16f), Hue.FromRgb(0x8A4A2B, 0.35f)).Fill(MakeWavyCircle(11, 54, 0.2f), Hue.FromRgb(0x5A2A20, 0.4f))),
        LightEffectPictures.MakeSquarePicture("Cracks", 192, DrawCracks),
        LightEffectPictures.MakeSquarePicture("Pool", 160, DrawPuddle),
        LightEffectPictures.MakeSquarePicture("Patch", 160, pen => pen.Fill(MakeWavyCircle(11, 78, 0.12f), Hue.FromRgb(0xD8CCD4))
            .Fill(MakeWavyCircle(11, 71, 0.12f), Hue.White)),
        LightEffectPictures.MakeSquarePicture("Burrow", 56, pen => pen.Fill(MakeWavyCircle(7, 26, 0.2f), Hue.SandDark)
            .Fill(MakeWavyCircle(7, 22, 0.2f), Hue.Cream)
            .Fill(MakeWavyCircle(6, 15, 0.2f), Hue.WalnutDark).Fill(MakeWavyCircle(6, 11, 0.2f).Move(0, 3), Hue.Ink)),
        LightEffectPictures.MakeSquarePicture("Frost", 256, DrawFrost),
        LightEffectPictures.MakeSquarePicture("Runes", 256, DrawStarInSand),
        LightEffectPictures.MakeSquarePicture("Swirl", 128, DrawBladeTrail),
    ];

    /// <summary>Returns a round shape with a wavy edge. "waveHeight" is the height of the waves as a fraction of the radius.</summary>
    private static SKPath MakeWavyCircle(int waveCount, float radius, float waveHeight)
    {
        Span<float> points = stackalloc float[waveCount * 8];
        for (int i = 0; i < waveCount * 4; i++)
        {
            float angle = i * MathF.Tau / (waveCount * 4), wave = MathF.Sin(i * MathF.PI / 2 + 0.4f) * (0.5f + 0.5f * MathF.Sin(angle * 3 + 1));
            float reach = radius * (1 - waveHeight / 2 + waveHeight / 2 * wave);
            (points[2 * i], points[2 * i + 1]) = (reach * MathF.Sin(angle), reach * MathF.Cos(angle));
        }
        return RoundCorners(Polygon(points), radius * 0.2f);
    }

    private static void DrawPuddle(Pen pen)
    {
        void DrawReflection(float angle, float length, float radius, float width, SKColor color) =>
            pen.Line(BuildPath(path => path.AddArc(Box(-radius, -radius, 2 * radius, 2 * radius), angle, length)), width, color);

        pen.Fill(MakeWavyCircle(9, 76, 0.14f), Hue.FromRgb(0x8C7C88)).Fill(MakeWavyCircle(9, 70, 0.14f), Hue.FromRgb(0xC4B8C0));
        DrawReflection(196, 62, 51, 8, Hue.White);
        DrawReflection(272, 10, 51, 8, Hue.White);
        DrawReflection(30, 40, 40, 5, Hue.FromRgb(0xE4DCE2));
    }

    private static void DrawCracks(Pen pen)
    {
        for (int i = 0; i < 9; i++)
        {
            float angle = (i + 0.3f * MathF.Sin(i * 5)) * MathF.Tau / 9, kink = i % 2 == 0 ? 0.2f : -0.2f;
            float reach = 62 + 30 * MathF.Abs(MathF.Sin(i * 2.3f));
            (float sin, float cos) = MathF.SinCos(angle);
            (float sin2, float cos2) = MathF.SinCos(angle + kink);
            float middle = reach * 0.5f, wide = 6.5f;
            pen.Fill(Polygon(-cos * wide, sin * wide, sin2 * middle - cos * 4, cos2 * middle + sin * 4, sin * reach, cos * reach,
                sin2 * middle + cos * 4, cos2 * middle - sin * 4, cos * wide, -sin * wide), Hue.Ink.WithOpacity(0.75f));
        }
        pen.Fill(MakeWavyCircle(7, 16, 0.2f), Hue.Ink.WithOpacity(0.75f));
    }

    /// <summary>Draws a sheet of ice with frost patterns.</summary>
    private static void DrawFrost(Pen pen)
    {
        SKColor white = Hue.FromRgb(0xF4FEFF, 0.9f);
        pen.Fill(LightEffectPictures.MakeSpikyStar(17, 126, 104, 0.12f), Hue.FromRgb(0x5CBDEE, 0.75f))
            .Fill(LightEffectPictures.MakeSpikyStar(17, 118, 98, 0.12f),
            Hue.FromRgb(0xBDF2FF, 0.72f));
        for (int i = 0; i < 8; i++)
            using (pen.At(0, 0, turn: i * 45))
            {
                pen.Line(OpenLine(0, 0, 0, -92), 5, white);
                foreach (int at in new[] { 34, 58, 78 }) pen.Line(OpenLine(-at * 0.26f, -at - 12, 0, -at, at * 0.26f, -at - 12), 4, white);
            }
    }

    /// <summary>Draws the game's eight-pointed star as lines in the sand.</summary>
    private static void DrawStarInSand(Pen pen)
    {
        pen.Line(Star(0, 0, 122), 6, Hue.White).Line(Star(0, 0, 84), 4, Hue.White);
        for (int i = 0; i < 8; i++)
            using (pen.At(0, 0, turn: i * 45 + 22.5f)) pen.Fill(Diamond(0, -96, 6, 10), Hue.White).Fill(Disc(0, -64, 4), Hue.White);
    }

    /// <summary>Draws the trail of a blade that swings in a full circle. It is brightest at the blade's current position.</summary>
    private static void DrawBladeTrail(Pen pen)
    {
        const int trailPieceCount = 14;
        const float radius = 54, step = 10;
        for (int i = trailPieceCount; i >= 0; i--)
            foreach (int start in new[] { 0, 180 })
            {
                float fresh = 1 - i / (trailPieceCount + 1f);
                pen.Line(BuildPath(path => path.AddArc(Box(-radius, -radius, 2 * radius, 2 * radius), start - i * step, step)),
                    2 + 11 * fresh, Hue.White.WithOpacity(fresh * fresh));
            }
    }
}
