namespace Wadi.Sound;

/// <summary>Processes the dynamics of a sound: compression, saturation and limiting.</summary>
public static class DynamicsProcessor
{
    /// <summary>
    /// Reduces the level of parts that are louder than the threshold in dB. The reduction begins softly around the threshold.
    /// </summary>
    public static StereoSound Compress(StereoSound wave, double thresholdDecibels, double ratio)
    {
        const double kneeDecibels = 8;
        double attack = GetSmoothingFactor(.012), release = GetSmoothingFactor(.16), blur = GetSmoothingFactor(.004), power = 0,
            reduction = 0, slope = 1 - 1 / ratio;
        for (int i = 0; i < wave.SampleCount; i++)
        {
            double now = Math.Max(wave.Left[i] * wave.Left[i], wave.Right[i] * wave.Right[i]);
            power = now + (power - now) * blur;
            double over = Decibels.FromPower(power + 1e-9) - thresholdDecibels;
            double wanted = over <= -kneeDecibels / 2 ? 0 : over >= kneeDecibels / 2 ? -over * slope : -slope * (over + kneeDecibels / 2) * (over
                + kneeDecibels / 2) / (2 * kneeDecibels);
            reduction = wanted + (reduction - wanted) * (wanted < reduction ? attack : release);
            double gain = Decibels.ToGain(reduction);
            wave.Left[i] *= (float)gain;
            wave.Right[i] *= (float)gain;
        }
        return wave;
    }

    /// <summary>Rounds off the peaks of the waveform, which gives a warmer sound and allows a higher overall level.</summary>
    public static StereoSound Saturate(StereoSound wave, double driveDecibels)
    {
        double drive = Decibels.ToGain(driveDecibels);
        for (int i = 0; i < wave.SampleCount; i++)
        {
            wave.Left[i] = (float)(Math.Tanh(wave.Left[i] * drive) / drive);
            wave.Right[i] = (float)(Math.Tanh(wave.Right[i] * drive) / drive);
        }
        return wave;
    }

    /// <summary>
    /// Keeps all peaks below the ceiling in dB. It looks ahead by 132 samples, so that the gain is already reduced when a peak arrives.
    /// </summary>
    public static StereoSound LimitPeaks(StereoSound wave, double maxPeakDecibels)
    {
        const int lookAheadSamples = 132;
        double top = Decibels.ToGain(maxPeakDecibels), release = 1 - GetSmoothingFactor(.08), gain = 1, sum = 0;
        double[] wanted = GetRequiredGains(wave, top, lookAheadSamples);
        for (int i = 0; i < wave.SampleCount; i++) wanted[i] = gain = Math.Min(wanted[i], gain + (1 - gain) * release);
        for (int i = 0; i < wave.SampleCount; i++)
        {
            sum += wanted[i];
            if (i >= lookAheadSamples) sum -= wanted[i - lookAheadSamples];
            double smooth = sum / Math.Min(i + 1, lookAheadSamples);
            wave.Left[i] *= (float)smooth;
            wave.Right[i] *= (float)smooth;
        }
        return wave;
    }

    /// <summary>Returns for each sample the smallest gain that it or one of the next samples needs.</summary>
    private static double[] GetRequiredGains(StereoSound wave, double maxLevel, int lookAheadSamples)
    {
        var lowest = new double[wave.SampleCount];
        var queue = new LinkedList<(int At, double Gain)>();
        for (int i = 0; i < wave.SampleCount + lookAheadSamples; i++)
        {
            double peak = i < wave.SampleCount ? Math.Max(Math.Abs(wave.Left[i]), Math.Abs(wave.Right[i])) : 0, gain = peak > maxLevel ? maxLevel / peak : 1;
            while (queue.Last is { } last && last.Value.Gain >= gain) queue.RemoveLast();
            queue.AddLast((i, gain));
            if (i < lookAheadSamples) continue;
            while (queue.First!.Value.At < i - lookAheadSamples) queue.RemoveFirst();
            lowest[i - lookAheadSamples] = queue.First!.Value.Gain;
        }
        return lowest;
    }

    private static double GetSmoothingFactor(double seconds) => Math.Exp(-1 / (seconds * StereoSound.SampleRate));
}
