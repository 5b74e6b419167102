namespace Wadi.Sound;

/// <summary>
/// Volume of a layer over time. It rises during the attack, stays constant while it is held, and then decays. The settings "a", "h" and "d"
/// contain the three times in seconds.
/// </summary>
public readonly record struct VolumeEnvelope(double AttackSeconds, double HoldSeconds, double DecaySeconds)
{
    public int SampleCount => StereoSound.ToSampleCount(AttackSeconds + HoldSeconds + DecaySeconds * 1.15);

    public static VolumeEnvelope Read(DefinitionSettings settings) => new(settings.GetNumber("a", .001), settings.GetNumber("h", 0),
        settings.GetNumber("d", .2));

    /// <summary>Returns the volume from 0 to 1 at a time in seconds.</summary>
    public double GetLevel(double seconds) => seconds < AttackSeconds ? seconds / AttackSeconds : seconds < AttackSeconds + HoldSeconds ? 1
        : Math.Exp(-(seconds - AttackSeconds - HoldSeconds) * 6.91 / DecaySeconds);
}
