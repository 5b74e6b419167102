using System.Numerics;

namespace Wadi.Studio;

/// <summary>Ways to get from pose to pose.</summary>
internal static class Motion
{
    public static float Wave(float time, int times = 1) => MathF.Sin(time * times * MathF.Tau);

    /// <summary>Slow at both ends.</summary>
    public static float Smooth(float share) => share * share * (3 - 2 * share);

    /// <summary>Passes through key poses at their times; between them it starts and ends softly.</summary>
    public static Pose Through(float time, params ReadOnlySpan<(float Time, Pose Pose)> keys)
    {
        int next = 1;
        while (next < keys.Length - 1 && keys[next].Time < time) next++;
        (float start, Pose from) = keys[next - 1];
        (float end, Pose to) = keys[next];
        return Pose.Mix(from, to, Smooth(Math.Clamp((time - start) / (end - start), 0, 1)));
    }

    /// <summary>Two steps: feet lifted high, hips that bounce and sway, arms that swing against them.</summary>
    public static Pose Walk(Pose stance, float time, float stride = 0.26f, float lift = 0.2f, float bounce = 0.07f, float swing = 0.1f)
    {
        float wave = Wave(time), across = MathF.Cos(time * MathF.Tau);
        return stance + new Pose
        {
            RightFoot = Step(time, stride, lift), LeftFoot = Step(time + 0.5f, stride, lift),
            Hips = new(0.05f * across, bounce * (MathF.Abs(across) - 0.35f), 0), Lean = 7, Twist = -9 * wave, Sway = 6 * across,
            Right = new(0, 0.3f * swing * MathF.Abs(wave), -swing * wave), Left = new(0, 0.3f * swing * MathF.Abs(wave), swing * wave),
            Nod = 3 * MathF.Abs(wave), Flow = 12 + 8 * Wave(time, 2),
        };
    }

    /// <summary>On the ground a foot goes back evenly; then it is lifted and comes forward.</summary>
    private static Vector3 Step(float time, float stride, float lift)
    {
        time -= MathF.Floor(time);
        if (time < 0.5f) return new(0, 0, stride * (1 - 4 * time));
        float way = (time - 0.5f) * 2;
        return new(0, lift * MathF.Sin(way * MathF.PI), stride * (2 * Smooth(way) - 1));
    }

    /// <summary>Chest and shoulders rise and fall.</summary>
    public static Pose Breathe(Pose stance, float time)
    {
        float wave = Wave(time);
        return stance + new Pose
        {
            Hips = new(0, 0.018f * wave - 0.01f, 0), Right = new(0, 0.02f * wave, 0), Left = new(0, 0.02f * wave, 0), Nod = -2 * wave,
            RightTool = new(4 * wave, 0, 0), Flow = 2 * wave, Lids = time is > 0.7f and < 0.9f ? 1 : 0,
        };
    }
}
