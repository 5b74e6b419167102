namespace Wadi.Sound;

/// <summary>
/// Synthesizes drums and small percussion instruments. Each kind of stroke has a letter. Each stroke exists in several slightly different
/// variants, and the same variant is never used twice in a row.
/// </summary>
public sealed class DrumSynthesizer(string playerName)
{
    private const int VariantsPerStroke = 6, StrengthLevels = 4;

    private readonly Dictionary<(char, int, int), float[]> _strokeCache = [];
    private readonly SeededRandom _variantRandom = new(playerName + " strokes");
    private int _lastVariant;

    /// <summary>Returns the stereo position of a stroke, from -1 (left) to 1 (right). The darbuka is in the middle.</summary>
    public static double GetStereoPosition(char stroke) => stroke switch
    {
        'T' => .12,
        'k' => -.14,
        'j' or 'J' => .35,
        'h' => -.4,
        'z' => .45,
        'c' => -.2,
        'a' => .3,
        'p' => -.3,
        _ => 0,
    };

    /// <summary>Returns the sound of the next stroke. The force from 0 to 1 makes it brighter but not louder.</summary>
    public float[] Play(char stroke, double force)
    {
        int strength = Math.Clamp((int)(force * StrengthLevels), 0, StrengthLevels - 1);
        _lastVariant = (_lastVariant + 1 + (int)(_variantRandom.NextFraction() * (VariantsPerStroke - 1))) % VariantsPerStroke;
        if (_strokeCache.TryGetValue((stroke, strength, _lastVariant), out float[]? known)) return known;
        return _strokeCache[(stroke, strength, _lastVariant)] =
            GenerateStroke(stroke, (strength + .6) / StrengthLevels, new(playerName + stroke, _lastVariant + strength * VariantsPerStroke));
    }

    /// <summary>Generates a single stroke.</summary>
    /// <param name="stroke">Letter of the stroke.</param>
    /// <param name="force">Force from 0 to 1, which makes the stroke brighter but not louder. The caller sets the volume.</param>
    /// <param name="random">Source of the small differences between the variants.</param>
    public static float[] GenerateStroke(char stroke, double force, SeededRandom random)
    {
        double b = .6 + .4 * force;
        return stroke switch
        {
            // Strokes of the darbuka, a goblet drum: doum, tek, ka and slap.
            'D' => MixSounds(GenerateDrumSkin(94, random, [1, 1.62, 2.2, 2.75, 3.6, 4.4, 5.6], [.34, .26, .22, .18, .14, .1, .07],
                [1, .6, .55, .45 * b, .38 * b, .3 * b, .22 * b], .2),
                GenerateNoiseBurst(.09, .06, .75 * b, random, BiquadFilter.CreateBandPass(480, .6)),
                GenerateNoiseBurst(.04, .018, .6 * b, random, BiquadFilter.CreateBandPass(2600, .7))),
            'T' => MixSounds(GenerateDrumSkin(405, random, [1, 1.52, 2.08, 2.63, 3.47, 4.9, 7.1, 9.3], [.09, .13, .12, .11, .1, .08, .06, .05],
                [.3, .45, .5, .5, .5 * b, .5 * b, .42 * b, .3 * b], .03),
                GenerateNoiseBurst(.07, .04, 1.5 * b, random, BiquadFilter.CreateHighPass(2000), BiquadFilter.CreateLowPass(12000))),
            'k' => MixSounds(GenerateDrumSkin(455, random, [1, 1.49, 2.11, 2.7, 3.6, 5.1, 7.4], [.07, .09, .08, .08, .07, .05, .04],
                [.25, .38, .42, .4, .38 * b, .36 * b, .28 * b], .03),
                GenerateNoiseBurst(.05, .03, 1.1 * b, random, BiquadFilter.CreateHighPass(2400), BiquadFilter.CreateLowPass(11000))),
            'S' => MixSounds(GenerateDrumSkin(310, random, [1, 1.7, 2.4, 3.3, 4.4, 6.1], [.07, .07, .07, .06, .05, .04], [.5, .5, .45, .4, .4, .3], .08),
                GenerateNoiseBurst(.1, .07, 1.6, random, BiquadFilter.CreateBandPass(2100, .7))),
            // Strokes of the large frame drum: a deep one with the hand in the middle, a light one with the fingers on the rim.
            'B' => MixSounds(GenerateDrumSkin(68, random, [1, 1.59, 2.14, 2.65, 3.2, 4.1, 5.3, 6.9], [.75, .5, .42, .34, .27, .2, .14, .09],
                [1, .75, .65, .5, .42, .34, .27, .2 * b], .14),
                GenerateNoiseBurst(.14, .1, .9 * b, random, BiquadFilter.CreateBandPass(420, .5)), GenerateNoiseBurst(.04, .02, .5 * b, random,
                    BiquadFilter.CreateBandPass(1900, .7))),
            'f' => MixSounds(GenerateDrumSkin(190, random, [1, 1.59, 2.14, 2.92, 3.9, 5.2], [.18, .17, .15, .12, .09, .06], [.5, .5, .5, .42, .34, .25], .05),
                GenerateNoiseBurst(.06, .035, b, random, BiquadFilter.CreateBandPass(1800, .7))),
            // Strokes of the riq, a tambourine: a short and a long jingle.
            'j' => GenerateJingle(.16, b, random),
            'J' => GenerateJingle(.45, b, random),
            // Finger cymbals, shaker, claps, anvil and clay pot.
            'z' =>
                MixSounds(new StruckObject([1, 1.32, 1.79, 2.24, 2.77, 3.4, 4.1], [1, .9, .75, .6, .45, .3, .2],
                    [.5, .55, .45, .4, .32, .25, .18 * b], .004).GenerateStroke(2350, random, 1, .004),
                    GenerateNoiseBurst(.06, .03, .6 * b, random, BiquadFilter.CreateHighPass(4500))),
            'h' => GenerateNoiseBurst(.09, .07, .8 * b, random, BiquadFilter.CreateBandPass(6500, 1.2), BiquadFilter.CreateLowPass(11000)),
            'c' => GenerateClaps(random),
            'a' => MixSounds(StruckObject.FromMaterial("iron").GenerateStroke(760, random, 1.3),
                StruckObject.FromMaterial("blade").GenerateStroke(1130, random, .35), GenerateNoiseBurst(.03, .02, .8 * b, random,
                    BiquadFilter.CreateBandPass(3600, .7))),
            'p' => MixSounds(StruckObject.FromMaterial("clay").GenerateStroke(330, random, 1.2, .01, .12),
                GenerateNoiseBurst(.03, .02, .5 * b, random, BiquadFilter.CreateBandPass(1500, .8))),
            _ => throw new DefinitionException($"there is no drum stroke '{stroke}'"),
        };
    }

    private static float[] GenerateDrumSkin(double frequency, SeededRandom random, double[] ratios, double[] seconds, double[] levels, double pitchDrop) =>
        new StruckObject(ratios, seconds, levels).GenerateStroke(frequency * (1 + random.NextSigned() * .01), random, 1, .011, pitchDrop,
            frequency < 100 ? .0012 : .0004);

    private static float[] GenerateJingle(double decaySeconds, double force, SeededRandom random)
    {
        const int discCount = 14;
        double[] ratios = new double[discCount], seconds = new double[discCount], levels = new double[discCount];
        for (int i = 0; i < discCount; i++)
        {
            double u = (i + random.NextFraction()) / discCount;
            ratios[i] = Math.Pow(3.4, u);
            seconds[i] = decaySeconds * (1.1 - .6 * u) * (.7 + .5 * random.NextFraction());
            levels[i] = .16 * (.3 + random.NextFraction()) * (1 - .75 * u);
        }
        return MixSounds(new StruckObject(ratios, seconds, levels).GenerateStroke(3900, random, 1, 0),
            GenerateNoiseBurst(decaySeconds, decaySeconds * .6, .55 * force, random, BiquadFilter.CreateHighPass(5500), BiquadFilter.CreateLowPass(12000)));
    }

    private static float[] GenerateClaps(SeededRandom random)
    {
        var sound = new float[StereoSound.ToSampleCount(.2)];
        for (int hand = 0; hand < 5; hand++)
        {
            float[] one = GenerateNoiseBurst(.12, .03 + .035 * random.NextFraction(), .8, random, BiquadFilter.CreateBandPass(1000
                + 500 * random.NextFraction(), 1.3),
                BiquadFilter.CreateLowPass(6000));
            int at = StereoSound.ToSampleCount(hand * .006 + random.NextFraction() * .005);
            for (int i = 0; i < one.Length && i + at < sound.Length; i++) sound[i + at] += one[i];
        }
        return sound;
    }

    /// <summary>Generates a short burst of noise, applies the filters and scales it to the given peak level.</summary>
    private static float[] GenerateNoiseBurst(double seconds, double decaySeconds, double peakLevel, SeededRandom random, params BiquadFilter[] filters)
    {
        var sound = new float[StereoSound.ToSampleCount(seconds)];
        for (int i = 0; i < sound.Length; i++)
        {
            double t = i / (double)StereoSound.SampleRate, x = random.NextSigned() * Math.Exp(-t * 6.91 / decaySeconds) * Math.Min(1, t / .0004);
            foreach (BiquadFilter filter in filters) x = filter.FilterSample(x);
            sound[i] = (float)x;
        }
        float gain = (float)peakLevel / (sound.Max(Math.Abs) + 1e-9f);
        for (int i = 0; i < sound.Length; i++) sound[i] *= gain;
        return InstrumentList.FadeOutEnd(sound, seconds * .3);
    }

    private static float[] MixSounds(params float[][] parts)
    {
        var sum = new float[parts.Max(static part => part.Length)];
        foreach (float[] part in parts)
            for (int i = 0; i < part.Length; i++) sum[i] += part[i];
        return sum;
    }
}
