namespace Wadi.Sound;

/// <summary>Measures that show defects of a sound without listening to it.</summary>
public static class SoundDefectMeter
{
    /// <summary>
    /// Returns how audible the joint between a loop's end and its start is, in dB. A bad joint clicks, which is a burst above 8 kHz. The
    /// joint's level in this range is compared with that of all other moments. A value of 0 or less means that the joint is not louder than
    /// the loudest of them.
    /// </summary>
    public static double GetLoopClickDecibels(StereoSound wave)
    {
        StereoSound high =
            wave.ApplyEffect(true, static whole => BiquadFilter.ApplyToBothChannels(BiquadFilter.ApplyToBothChannels(whole, static () =>
                BiquadFilter.CreateHighPass(8000)), static () => BiquadFilter.CreateHighPass(8000)));
        int window = StereoSound.ToSampleCount(.004);
        double At(int centre)
        {
            double peak = 0;
            for (int i = centre - window / 2; i < centre + window / 2; i++)
            {
                int place = (i + high.SampleCount) % high.SampleCount;
                peak = Math.Max(peak, Math.Max(Math.Abs(high.Left[place]), Math.Abs(high.Right[place])));
            }
            return peak;
        }
        double loudest = 0;
        for (int centre = 3 * window; centre < high.SampleCount - window; centre += window) loudest = Math.Max(loudest, At(centre));
        return Decibels.FromGain(At(0)) - Decibels.FromGain(loudest);
    }

    /// <summary>Returns how much loudness is lost on speakers that play nothing below 250 Hz, in LU.</summary>
    public static double GetLoudnessLossOnSmallSpeakers(StereoSound wave)
    {
        StereoSound small = BiquadFilter.ApplyToBothChannels(BiquadFilter.ApplyToBothChannels(wave.Copy(), static () =>
            BiquadFilter.CreateHighPass(250, .54)), static () => BiquadFilter.CreateHighPass(250, 1.3));
        return LoudnessMeter.GetMaximumLoudness(wave) - LoudnessMeter.GetMaximumLoudness(small);
    }

    /// <summary>Returns how much loudness is lost if both channels are played through one speaker, in LU.</summary>
    public static double GetLoudnessLossInMono(StereoSound wave)
    {
        var middle = new float[wave.SampleCount];
        for (int i = 0; i < middle.Length; i++) middle[i] = (wave.Left[i] + wave.Right[i]) * .5f;
        return LoudnessMeter.GetMaximumLoudness(wave) - LoudnessMeter.GetMaximumLoudness(StereoSound.FromMono(middle));
    }

    /// <summary>
    /// Returns the time in milliseconds in which a sound rises to its peak, and the time after the peak until it is 20 dB lower.
    /// </summary>
    public static (int Rise, int Fall) GetRiseAndFallMilliseconds(StereoSound wave)
    {
        int step = StereoSound.ToSampleCount(.002);
        double[] levels = [.. Enumerable.Range(0, Math.Max(1, wave.SampleCount / step))
            .Select(i => Decibels.FromPower(wave.Left.Skip(i * step).Take(step).Sum(static x => x * (double)x)))];
        double top = levels.Max();
        int peak = Array.IndexOf(levels, top), begin = Array.FindIndex(levels, level => level > top - 20),
            end = Array.FindLastIndex(levels, level => level > top - 20);
        return ((peak - begin) * 2, (end - peak) * 2);
    }

    /// <summary>Returns the places where two parts play a half step apart for at least 0.3 seconds, which sounds like a mistake.</summary>
    public static List<string> FindDissonantNotes(RenderedSong renderedSong)
    {
        double longest = .3 / renderedSong.Song.BarSeconds;
        var clashes = new List<string>();
        PlayedNote[] notes = [.. renderedSong.Notes.OrderBy(static note => note.StartInBars)];
        for (int i = 0; i < notes.Length; i++)
            for (int j = i + 1; j < notes.Length && notes[j].StartInBars < notes[i].StartInBars + notes[i].LengthInBars; j++)
            {
                (PlayedNote a, PlayedNote b) = (notes[i], notes[j]);
                double together = Math.Min(a.StartInBars + a.LengthInBars, b.StartInBars + b.LengthInBars) - b.StartInBars,
                    apart = Math.Abs(a.PitchCents - b.PitchCents);
                if (a.PartName == b.PartName || together < longest - 1e-6 || apart > 3700) continue;
                if (apart % 1200 is > 40 and < 160 or > 1040 and < 1160) clashes.Add($"{b.StartInBars + 1:0.0#} {a.PartName}/{b.PartName}");
            }
        return clashes;
    }
}
