using System.Numerics;

namespace Wadi.Studio;

/// <summary>
/// Clouds of soft lumps that swell, come apart and dwindle: smoke and dust are white and take their colour in the game,
/// blasts glow and cool down.
/// </summary>
internal static class Clouds
{
    private static readonly Clay Smoke = new(0xFFFFFF, 0.02f, Glow: 0.34f);

    public static IEnumerable<Sketch> All =>
    [
        .. Flipbook.Of("Puff0_", 9, 96, 1.15f, 1.3f, (clay, time) => Puff(clay, time, 3)),
        .. Flipbook.Of("Puff1_", 9, 96, 1.15f, 1.3f, (clay, time) => Puff(clay, time, 8)),
        .. Flipbook.Of("Blast_", 11, 176, 1.2f, 1.8f, Blast),
        .. Flipbook.Of("Flame_", 7, 88, 1.2f, 1.3f, Flame),
    ];

    private static void Puff(Sculpture clay, float time, int seed) => Lumps(clay, time, seed, 7, 1, Smoke);

    /// <summary>A ball of fire: its light goes out from the middle, then its smoke breaks up.</summary>
    private static void Blast(Sculpture clay, float time)
    {
        Lumps(clay, time, 5, 11, 1.06f, Cooling(time, (0, 0xFFF2B0, 1), (0.12f, 0xFFB42E, 0.8f), (0.36f, 0xFF6A1E, 0.5f), (0.6f, 0xA8423A, 0.2f), (1, 0x6E4A58, 0.1f)));
        float core = 1 - time / 0.5f;
        if (core <= 0) return;
        using var _ = clay.At(0, 0, 1, scale: 0.3f + 0.62f * core);
        Lumps(clay, Math.Min(0.4f, time + 0.2f), 4, 9, 0.9f, Cooling(time, (0, 0xFFFFF0, 1), (0.2f, 0xFFF0A0, 1), (0.5f, 0xFFB030, 0.9f)));
    }

    /// <summary>A tongue of fire that licks upwards and comes off its wick in the end.</summary>
    private static void Flame(Sculpture clay, float time)
    {
        float lick = MathF.Sin(time * 7), high = 0.35f + 0.75f * MathF.Sin(MathF.PI * Math.Min(1, time * 1.1f + 0.2f)), thick = 0.46f * (1 - time * time);
        void Tongue(float size, float front)
        {
            float foot = -0.55f + 0.5f * time * time;
            clay.Ball(0, foot, front, thick * size)
                .Limb(0, foot, front, 0.16f * lick, foot + high * size, front, thick * size * 0.8f, 0.03f)
                .Limb(-0.1f, foot, front, -0.34f, foot + high * 0.62f * size, front, thick * size * 0.5f, 0.02f)
                .Limb(0.14f, foot, front, 0.36f, foot + high * 0.48f * size, front, thick * size * 0.46f, 0.02f);
        }

        clay.Lump(0.08f, new(0xFF7A1E, 0, Glow: 0.8f));
        Tongue(1, 0);
        clay.Lump(0.06f, new(0xFFD23C, 0, Glow: 1));
        Tongue(0.62f, 0.5f);
        if (time < 0.7f) clay.Lump(0.04f, new(0xFFFBD8, 0, Glow: 1)).Ball(0.02f, -0.6f + 0.5f * time * time, 0.9f, thick * 0.34f);
    }

    /// <summary>They come apart as they fly, and then each dwindles in its own time.</summary>
    private static void Lumps(Sculpture clay, float time, int seed, int count, float size, Clay of)
    {
        float flown = 1 - MathF.Pow(1 - time, 2.4f), grown = Math.Min(1, 0.6f + 1.8f * time);
        for (int i = 0; i < count; i++)
        {
            float share = Chance(seed, i), angle = (i + 0.6f * share + 0.17f * seed) / (count - 1) * MathF.Tau, radius = (0.28f + 0.2f * share) * grown * size;
            Vector2 at = i == 0 ? default : new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (0.24f + (0.34f + 0.1f * share) * flown) * size;
            if (i == 0) radius = 0.5f * grown * size;
            float gone = Math.Clamp((time - 0.3f - 0.22f * Chance(seed + 1, i)) / 0.5f, 0, 1);
            if (gone >= 1) continue;
            clay.Lump(0.04f, of).Ball(at.X, at.Y, 0.14f * share, radius * (1 - gone * gone));
        }
    }

    private static float Chance(int seed, int index) => MathF.Abs(MathF.Sin(seed * 12.9f + index * 78.2f) * 43.7f) % 1;

    private static Clay Cooling(float time, params ReadOnlySpan<(float Time, int Color, float Glow)> steps)
    {
        int next = 1;
        while (next < steps.Length - 1 && steps[next].Time < time) next++;
        float share = Math.Clamp((time - steps[next - 1].Time) / (steps[next].Time - steps[next - 1].Time), 0, 1);
        var color = Hue.Mix(Hue.Of((uint)steps[next - 1].Color), Hue.Of((uint)steps[next].Color), share);
        return new(color.Red << 16 | color.Green << 8 | color.Blue, 0, Glow: float.Lerp(steps[next - 1].Glow, steps[next].Glow, share));
    }
}
