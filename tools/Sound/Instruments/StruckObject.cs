namespace Wadi.Sound;

/// <summary>
/// Sound model of a struck object: a sum of partials that fade out at different speeds.
/// </summary>
/// <param name="FrequencyRatios">Frequencies of the partials, relative to the lowest one.</param>
/// <param name="DecaySeconds">Time in seconds for each partial until its level has dropped to a thousandth.</param>
/// <param name="Levels">Level of each partial at the start.</param>
/// <param name="DetuningFraction">If above 0, each partial gets a second one that is detuned by about this fraction. The two beat slowly,
/// as in cast metal.</param>
public sealed record StruckObject(double[] FrequencyRatios, double[] DecaySeconds, double[] Levels, double DetuningFraction = 0)
{
    private static readonly Dictionary<string, StruckObject> ModelByMaterial = new()
    {
        ["wood"] = new([1, 1.72, 2.61, 3.9, 5.2], [.11, .08, .06, .04, .025], [1, .55, .4, .22, .12]),
        ["stone"] = new([1, 1.37, 1.93, 2.74, 3.61, 5.3], [.07, .06, .05, .04, .03, .02], [.8, .8, .7, .5, .4, .25]),
        ["clay"] = new([1, 1.52, 2.34, 3.2, 4.6], [.16, .12, .09, .06, .04], [1, .5, .45, .3, .15]),
        ["coin"] = new([1, 1.41, 1.73, 2.17, 2.55, 2.83, 3.4, 3.72], [.3, .4, .22, .26, .16, .18, .1, .1], [.7, 1, .35, .6, .35, .45, .3, .3], .004),
        ["blade"] = new([1, 1.47, 2.09, 2.56, 3.39, 4.08, 5.21, 6.3], [.9, .8, .7, .55, .45, .3, .25, .18], [.5, .7, .8, .7, .6, .5, .35, .25], .004),
        ["glass"] = new([1, 2.32, 4.25, 6.63], [.7, .45, .25, .12], [1, .45, .25, .12], .004),
        ["bell"] = new([1, 2.003, 3.01, 4.17, 5.43, 6.8, 8.9], [1.3, 1.1, .8, .55, .4, .25, .12], [1, .5, .35, .35, .22, .18, .12], .0016),
        ["skin"] = new([1, 1.59, 2.14, 2.65, 3.5, 4.6, 6.1], [.36, .28, .22, .17, .12, .09, .06], [1, .7, .6, .5, .4, .3, .2]),
        ["iron"] = new([1, 1.58, 2.24, 2.92, 3.9, 5.1], [.3, .26, .2, .16, .1, .07], [1, .7, .6, .4, .3, .2]),
    };

    public static StruckObject FromMaterial(string material) =>
        ModelByMaterial.TryGetValue(material, out StruckObject? body) ? body : throw new DefinitionException($"there is no material '{material}'");

    public static StereoSound PlayBell(InstrumentNote note)
    {
        float[] sound = FromMaterial("bell").GenerateStroke(note.Frequency, note.Random, durationFactor: 1.15, randomness: 0);
        for (int i = 0; i < sound.Length; i++) sound[i] *= (float)note.Force;
        return StereoSound.FromMono(sound);
    }

    /// <summary>Generates the sound of one stroke.</summary>
    /// <param name="durationFactor">Factor for the duration of the sound.</param>
    /// <param name="randomness">Amount of random difference in pitch and level between two strokes.</param>
    /// <param name="pitchDrop">Fraction by which the pitch is higher at the start and then falls, as with a slack drum skin.</param>
    public float[] GenerateStroke(double frequency, SeededRandom random, double durationFactor = 1, double randomness = .015, double pitchDrop = 0,
        double attackSeconds = .0008)
    {
        var sound = new float[StereoSound.ToSampleCount(DecaySeconds.Max() * durationFactor * 1.2)];
        for (int k = 0; k < FrequencyRatios.Length; k++)
        {
            double pitch = frequency * FrequencyRatios[k] * (1 + random.NextSigned() * randomness), level = Levels[k] * (1
                + random.NextSigned() * randomness * 4);
            Add(sound, pitch, level, DecaySeconds[k] * durationFactor, pitchDrop, attackSeconds);
            if (DetuningFraction > 0) Add(sound, pitch * (1 + DetuningFraction * (.6 + .8 * random.NextFraction())), level * .65,
                DecaySeconds[k] * durationFactor * .85, pitchDrop, attackSeconds);
        }
        return InstrumentList.FadeOutEnd(sound, sound.Length / (double)StereoSound.SampleRate * .2);
    }

    private static void Add(float[] sound, double frequency, double level, double seconds, double drop, double attack)
    {
        if (frequency > 17000) return;
        int count = Math.Min(sound.Length, StereoSound.ToSampleCount(seconds * 1.3));
        double angle = 0, step = 2 * Math.PI * frequency / StereoSound.SampleRate, fade = Math.Exp(-6.91 / (seconds * StereoSound.SampleRate)),
            falling = drop, fall = Math.Exp(-1 / (.02 * StereoSound.SampleRate));
        for (int i = 0; i < count; i++)
        {
            angle += step * (1 + falling);
            falling *= fall;
            level *= fade;
            sound[i] += (float)(level * Math.Min(1, i / (attack * StereoSound.SampleRate)) * Math.Sin(angle));
        }
    }
}
