using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Heights of the ground, one for each sample.</summary>
internal sealed class Relief(int width, int height, float level)
{
    private readonly float[] _heights = [.. Enumerable.Repeat(level, width * height)];

    public int Width { get; } = width;
    public int Height { get; } = height;

    public float this[int x, int y] => _heights[Math.Clamp(y, 0, Height - 1) * Width + Math.Clamp(x, 0, Width - 1)];

    /// <summary>Adds a height in the measure that the mask tells for each sample of a place.</summary>
    public void Add(SKRectI place, float[] mask, float by)
    {
        for (int y = 0; y < place.Height; y++)
            for (int x = 0; x < place.Width; x++) _heights[(place.Top + y) * Width + place.Left + x] += by * mask[y * place.Width + x];
    }

    /// <summary>Moves heights towards one in the measure that the mask tells.</summary>
    public void Level(SKRectI place, float[] mask, float to)
    {
        for (int y = 0; y < place.Height; y++)
            for (int x = 0; x < place.Width; x++)
            {
                ref float height = ref _heights[(place.Top + y) * Width + place.Left + x];
                height += (to - height) * mask[y * place.Width + x];
            }
    }

    /// <summary>Adds what a function of the sample's place says.</summary>
    public void Add(Func<int, int, float> wave) => Parallel.For(0, Height, y =>
    {
        for (int x = 0; x < Width; x++) _heights[y * Width + x] += wave(x, y);
    });

    public float[] Smooth(int radius)
    {
        float[] copy = [.. _heights];
        Blur(copy, Width, Height, radius);
        return copy;
    }

    /// <summary>Three passes of plain means come close to a soft bell.</summary>
    public static void Blur(float[] values, int width, int height, int radius)
    {
        if (radius < 1) return;
        var other = new float[values.Length];
        for (int pass = 0; pass < 3; pass++)
        {
            Parallel.For(0, height, y => Mean(values, other, y * width, 1, width, radius));
            Parallel.For(0, width, x => Mean(other, values, x, width, height, radius));
        }
    }

    private static void Mean(float[] from, float[] to, int start, int step, int count, int radius)
    {
        double sum = 0;
        float At(int i) => from[start + Math.Clamp(i, 0, count - 1) * step];
        for (int i = -radius; i <= radius; i++) sum += At(i);
        for (int i = 0; i < count; i++)
        {
            to[start + i * step] = (float)(sum / (2 * radius + 1));
            sum += At(i + radius + 1) - At(i - radius);
        }
    }
}
