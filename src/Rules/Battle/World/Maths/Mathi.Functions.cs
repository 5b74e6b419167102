namespace Wadi.Rules;

/// <summary>
/// The functions whose last bit differs from one system library to the next, built from operations that every machine
/// rounds alike.
/// </summary>
public static partial class Mathi
{
    /// <summary>The arccosine in radians.</summary>
    public static double Acos(double f)
    {
        if (f > 0.5) return 2 * ArcSine(Math.Sqrt((1 - f) / 2));
        if (f < -0.5) return Math.PI - 2 * ArcSine(Math.Sqrt((1 + f) / 2));
        return Math.PI / 2 - ArcSine(f);
    }

    public static double Pow(double value, int exponent)
    {
        double result = 1;
        for (int i = Math.Abs(exponent); i > 0; i--) result *= value;
        return exponent < 0 ? 1 / result : result;
    }

    /// <summary>What is left of x after taking away y as often as it fits; has the sign of x, and no rounding at all.</summary>
    public static float Fmod(float x, float y)
    {
        float rest = Math.Abs(x), step = Math.Abs(y);
        if (!(step > 0) || !float.IsFinite(rest)) return float.NaN;
        while (rest >= step)
        {
            float part = step;
            while (part + part <= rest) part += part;
            rest -= part;
        }
        return x < 0 ? -rest : rest;
    }

    /// <summary>The power series, for values up to a half: each term is the one before times x² (2n-1)² / (2n (2n+1)).</summary>
    private static double ArcSine(double x)
    {
        double square = x * x, sum = 1;
        for (int n = ArcSineRatios.Length - 1; n > 0; n--) sum = 1 + sum * (square * ArcSineRatios[n]);
        return x * sum;
    }

    private static readonly double[] ArcSineRatios =
        [.. Enumerable.Range(0, 25).Select(static n => n == 0 ? 1 : (2.0 * n - 1) * (2.0 * n - 1) / (2.0 * n * (2.0 * n + 1)))];
}
