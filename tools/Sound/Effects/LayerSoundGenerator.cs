namespace Wadi.Sound;

/// <summary>Generates the sound of an effect's layers. There is one method for each kind of layer.</summary>
public static class LayerSoundGenerator
{
    public static float[] GenerateLayer(string kind, DefinitionSettings settings, double pitchFactor, SeededRandom random) => kind switch
    {
        "noise" => GenerateNoise(settings, pitchFactor, random),
        "tone" => GenerateTone(settings, pitchFactor),
        "hit" => GenerateStruckObject(settings, pitchFactor, random),
        "note" => GenerateNote(settings, pitchFactor, random),
        "voice" => VoiceSynthesizer.GenerateVoice(settings, pitchFactor, random),
        _ => throw new DefinitionException($"there is no kind of layer '{kind}'"),
    };

    /// <summary>
    /// Interpolates between two values.
    /// Positive values are frequencies, which change by equal musical intervals instead of equal differences.
    /// </summary>
    internal static double Interpolate((double From, double To) range, double progress) =>
        range is { From: > 0, To: > 0 } ? range.From * Math.Pow(range.To / range.From, progress) : range.From + (range.To - range.From) * progress;

    /// <summary>
    /// Generates filtered noise for wind, breath, sparks or dust. The filter's frequency can sweep, and the level can flutter.
    /// </summary>
    private static float[] GenerateNoise(DefinitionSettings settings, double pitchFactor, SeededRandom random)
    {
        VolumeEnvelope swell = VolumeEnvelope.Read(settings);
        var sound = new float[swell.SampleCount];
        (double From, double To) frequency = settings.GetRange("f", 1000);
        string colour = settings.GetText("col", "white"), type = settings.GetText("t", "bp");
        double q = settings.GetNumber("q", .8), flutter = settings.GetNumber("flut", 0), rate = settings.GetNumber("rate", 20),
            density = settings.GetNumber("dens", .01);
        double sweep = settings.GetNumber("sw", sound.Length / (double)StereoSound.SampleRate), level = 1, wanted = 1, tuned = 0;
        var filter = new SweepableFilter();
        var source = new NoiseSource(colour, density, random);
        int next = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            double t = i / (double)StereoSound.SampleRate;
            if (i == next)
            {
                wanted = 1 - flutter * random.NextFraction();
                next += 1 + (int)(StereoSound.SampleRate / rate * (.5 + random.NextFraction()));
            }
            level += (wanted - level) * .004;
            if (i % 16 == 0) tuned = Interpolate(frequency, Math.Min(1, t / sweep)) * pitchFactor;
            filter.FilterSample(source.NextSample(), tuned, q);
            sound[i] = (float)((type == "lp" ? filter.LowPassOutput : type == "hp" ? filter.HighPassOutput
                : filter.BandPassOutput) * swell.GetLevel(t) * level);
        }
        return sound;
    }

    /// <summary>Generates a tone with overtones for bubbles, booms or hums. Its frequency can glide.</summary>
    private static float[] GenerateTone(DefinitionSettings settings, double pitchFactor)
    {
        VolumeEnvelope swell = VolumeEnvelope.Read(settings);
        var sound = new float[swell.SampleCount];
        (double From, double To) frequency = settings.GetRange("f", 440);
        double sweep = settings.GetNumber("sw", sound.Length / (double)StereoSound.SampleRate), curve = settings.GetNumber("cur", 1),
            vibrato = settings.GetNumber("vib", 0), rate = settings.GetNumber("vr", 6);
        double bright = settings.GetNumber("br", 0), modulation = settings.GetNumber("fm", 0), ratio = settings.GetNumber("ratio", 2), angle = 0, inner = 0;
        bool hollow = settings.GetNumber("odd", 0) > 0;
        for (int i = 0; i < sound.Length; i++)
        {
            double t = i / (double)StereoSound.SampleRate, level = swell.GetLevel(t);
            double now = Interpolate(frequency, Math.Pow(Math.Min(1, t / sweep), curve)) * pitchFactor * Math.Pow(2,
                vibrato * Math.Sin(2 * Math.PI * rate * t) / 12);
            angle += 2 * Math.PI * now / StereoSound.SampleRate;
            inner += 2 * Math.PI * now * ratio / StereoSound.SampleRate;
            double x = Math.Sin(angle + modulation * level * Math.Sin(inner));
            if (bright > 0) x += bright * (hollow ? Math.Sin(3 * angle) / 3 + Math.Sin(5 * angle) / 6
                : Math.Sin(2 * angle) / 2 + Math.Sin(3 * angle) / 4 + Math.Sin(4 * angle) / 7);
            sound[i] = (float)(x * level);
        }
        return sound;
    }

    /// <summary>Generates the sound of a struck object, with a short click at the beginning.</summary>
    private static float[] GenerateStruckObject(DefinitionSettings settings, double pitchFactor, SeededRandom random)
    {
        double frequency = settings.GetNumber("f", 440) * pitchFactor, click = settings.GetNumber("click", .3);
        float[] sound = StruckObject.FromMaterial(settings.GetText("m", "wood")).GenerateStroke(frequency, random, settings.GetNumber("d", 1),
            settings.GetNumber("rnd", .015), settings.GetNumber("drop", 0));
        BiquadFilter colour = BiquadFilter.CreateBandPass(Math.Min(9000, frequency * 3.5), .7);
        for (int i = 0; i < Math.Min(sound.Length, 800); i++) sound[i] += (float)(click * 2 * colour.FilterSample(random.NextSigned() * Math.Exp(-i / 70.0)));
        return sound;
    }

    /// <summary>Generates a note of an instrument or a drum stroke.</summary>
    private static float[] GenerateNote(DefinitionSettings settings, double pitchFactor, SeededRandom random)
    {
        string instrument = settings.GetText("i", "qanun");
        double force = settings.GetNumber("v", .8);
        if (instrument == "drum") return DrumSynthesizer.GenerateStroke(settings.GetText("s", "T")[0], force, random);
        double damp = settings.GetNumber("damp", 0), frequency = ArabicScales.GetNoteFrequency(settings.GetText("p", "D5")) * pitchFactor;
        StereoSound note = InstrumentList.Play(instrument, new(frequency, settings.GetNumber("d", .2), force, 0, random));
        var sound = new float[note.SampleCount];
        for (int i = 0; i < sound.Length; i++)
            sound[i] = (note.Left[i] + note.Right[i]) * .5f * (float)(damp > 0 ? Math.Exp(-i * 6.91 / (damp * StereoSound.SampleRate)) : 1);
        return sound;
    }
}
