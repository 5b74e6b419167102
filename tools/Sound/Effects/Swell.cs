namespace Wadi.Sound;

/// <summary>How an ingredient comes and goes: it rises in "a" seconds, holds for "h" and has died away after "d".</summary>
public readonly record struct Swell(double Attack, double Hold, double Decay)
{
    public int Length => Wave.Samples(Attack + Hold + Decay * 1.15);

    public static Swell Read(Settings settings) => new(settings.Number("a", .001), settings.Number("h", 0), settings.Number("d", .2));

    public double At(double t) => t < Attack ? t / Attack : t < Attack + Hold ? 1 : Math.Exp(-(t - Attack - Hold) * 6.91 / Decay);
}
