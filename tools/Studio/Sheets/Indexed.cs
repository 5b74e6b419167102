using System.Numerics;

namespace Wadi.Studio;

/// <summary>A picture of at most 256 colours, transparency included: a byte for each pixel, its place in the palette.</summary>
public sealed record Indexed(int Width, int Height, byte[] Pixels, uint[] Palette)
{
    /// <summary>
    /// Reduces the colours. What a palette colour misses is passed on to the next pixels, so that soft slopes stay soft.
    /// </summary>
    /// <param name="alike">
    /// How different a colour may be from its neighbour's and still take that one's place: long runs of the same colour make
    /// small files. Above 0 nothing is passed on, which would break the runs.
    /// </param>
    public static Indexed From(Raster raster, float alike = 0)
    {
        ReadOnlySpan<uint> colors = raster.Colors;
        var counts = new Dictionary<uint, int>();
        long red = 0, green = 0, blue = 0, clear = 0;
        foreach (uint color in colors)
            if (color >> 24 != 0) counts[color] = counts.GetValueOrDefault(color) + 1;
            else if (color != 0) (red, green, blue, clear) = (red + (byte)color, green + (byte)(color >> 8), blue + (byte)(color >> 16), clear + 1);

        // The first entry is "nothing", in the colour that edges have: smooth scaling lets it shine through.
        uint nothing = clear == 0 ? 0 : (uint)(red / clear | green / clear << 8 | blue / clear << 16);
        var tones = new Tones(counts, 255);
        return new(raster.Width, raster.Height, alike > 0 ? Calm(raster, tones, alike) : Spread(raster, tones), [nothing, .. tones.Colors]);
    }

    private static byte[] Calm(Raster raster, Tones tones, float alike)
    {
        int width = raster.Width;
        var result = new byte[width * raster.Height];
        ReadOnlySpan<uint> colors = raster.Colors;
        for (int i = 0; i < result.Length; i++)
        {
            if (colors[i] >> 24 == 0) continue;
            Vector4 wanted = Tones.ToVector(colors[i]);
            int tone = tones.Nearest(wanted);
            float least = Vector4.Distance(wanted, tones.Vectors[tone]) + alike;
            // First the neighbour on the left, since files are packed row by row.
            foreach (int near in (ReadOnlySpan<int>)[i - 1, i - width])
                if (near >= 0 && result[near] > 0 && Vector4.Distance(wanted, tones.Vectors[result[near] - 1]) < least)
                {
                    tone = result[near] - 1;
                    break;
                }
            result[i] = (byte)(tone + 1);
        }
        return result;
    }

    private static byte[] Spread(Raster raster, Tones tones)
    {
        (int width, int height) = (raster.Width, raster.Height);
        var result = new byte[width * height];
        var current = new Vector4[width + 2];
        var next = new Vector4[width + 2];
        for (int y = 0; y < height; y++)
        {
            ReadOnlySpan<uint> row = raster.Colors.Slice(y * width, width);
            // Rows go there and back, or the errors would gather in slanting lines.
            int way = y % 2 == 0 ? 1 : -1;
            for (int i = 0; i < width; i++)
            {
                int x = way > 0 ? i : width - 1 - i;
                if (row[x] >> 24 == 0) continue;
                Vector4 wanted = Tones.ToVector(row[x]), sought = wanted + Vector4.Clamp(current[x + 1], new(-0.06f), new(0.06f));
                int tone = tones.Nearest(sought);
                result[y * width + x] = (byte)(tone + 1);
                Vector4 missed = sought - tones.Vectors[tone];
                current[x + 1 + way] += missed * (7 / 16f);
                next[x + 1 - way] += missed * (3 / 16f);
                next[x + 1] += missed * (5 / 16f);
                next[x + 1 + way] += missed * (1 / 16f);
            }
            (current, next) = (next, current);
            Array.Clear(next);
        }
        return result;
    }
}
