namespace Wadi.Sound;

/// <summary>Finds the instruments by the names that the definition files use.</summary>
public static class InstrumentList
{
    private static readonly Dictionary<string, Func<InstrumentNote, StereoSound>> InstrumentsByName = new()
    {
        ["oud"] = PluckedInstrumentSynthesizer.PlayOud,
        ["qanun"] = PluckedInstrumentSynthesizer.PlayQanun,
        ["buzuq"] = PluckedInstrumentSynthesizer.PlayBuzuq,
        ["bass"] = PluckedInstrumentSynthesizer.PlayBass,
        ["ney"] = WindInstrumentSynthesizer.PlayNey,
        ["mizmar"] = WindInstrumentSynthesizer.PlayMizmar,
        ["horn"] = WindInstrumentSynthesizer.PlayHorn,
        ["strings"] = BowedInstrumentSynthesizer.PlayStrings,
        ["rababa"] = BowedInstrumentSynthesizer.PlayRababa,
        ["pad"] = BowedInstrumentSynthesizer.PlayPad,
        ["bell"] = StruckObject.PlayBell,
    };

    public static StereoSound Play(string name, InstrumentNote note) =>
        InstrumentsByName.TryGetValue(name, out Func<InstrumentNote, StereoSound>? play) ? play(note)
            : throw new DefinitionException($"there is no instrument '{name}'");

    /// <summary>Fades out the end of a sound, over the given time in seconds.</summary>
    internal static float[] FadeOutEnd(float[] sound, double seconds)
    {
        int count = Math.Min(sound.Length, StereoSound.ToSampleCount(seconds));
        for (int i = 0; i < count; i++) sound[^(i + 1)] *= (float)(.5 - .5 * Math.Cos(Math.PI * i / count));
        return sound;
    }
}
