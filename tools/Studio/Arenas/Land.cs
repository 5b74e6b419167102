using SkiaSharp;

namespace Wadi.Studio;

/// <summary>The country around the fields.</summary>
internal static class Land
{
    /// <summary>Sand that the wind has combed into ripples.</summary>
    public static void Dunes(this Terrain land, SKColor sand, SKColor light, SKColor dark, float height = 1.6f)
    {
        land.Paint.Fill(Tiles.View, sand);
        land.Clouds(light, 150, 0.5f, 1);
        land.Clouds(dark, 190, 0.4f, 2);
        land.Wave((x, y) =>
        {
            float bend = 26 * Grain.Soft(x / 120, y / 150) + 7 * Grain.Soft(x / 34, y / 60), crest = (y + bend) / 26;
            crest -= MathF.Floor(crest);
            // Steep on one side and gentle on the other, here more and there less.
            return height * (0.3f + 1.2f * Grain.Soft(x / 90 + 9, y / 70)) * (crest < 0.72f ? Motion.Smooth(crest / 0.72f) : Motion.Smooth((1 - crest) / 0.28f));
        });
    }

    /// <summary>Large soft patches of another colour.</summary>
    public static void Clouds(this Terrain land, SKColor color, float size, float strength, int seed)
    {
        for (int i = 0; i < 26; i++)
        {
            float x = Tiles.View.Left + Tiles.View.Width * Grain.At(i, seed), y = Tiles.View.Top + Tiles.View.Height * Grain.At(i, seed + 50);
            land.Paint.Glow(x, y, size * (0.5f + Grain.At(i, seed + 90)), color.Fade(strength * 0.6f));
        }
    }
}
