namespace Wadi.Engine;

/// <summary>A point of a curve, with its slope on either side.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>A smooth line through given points. Before the first and after the last it stays level.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    /// <summary>A straight line from 0 to 1.</summary>
    public static readonly Curve Linear = new(new(0, 0, 1, 1), new(1, 1, 1, 1));

    public float Duration => keys.Length == 0 ? 0 : keys[^1].Time;

    public float At(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        int next = 1;
        while (next < keys.Length && keys[next].Time < time) next++;
        if (next == keys.Length) return keys[^1].Value;

        CurveKey a = keys[next - 1], b = keys[next];
        float length = b.Time - a.Time, t = (time - a.Time) / length, rest = 1 - t;
        return rest * rest * ((1 + 2 * t) * a.Value + t * length * a.SlopeOut)
            + t * t * ((1 + 2 * rest) * b.Value - rest * length * b.SlopeIn);
    }
}
