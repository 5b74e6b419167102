namespace Wadi.Sound;

/// <summary>
/// Filter whose frequency can change with every sample. It calculates the low-pass, band-pass and high-pass output at the same time.
/// </summary>
public sealed class SweepableFilter
{
    private double _firstState, _secondState, _frequency, _q, _a1, _a2, _a3, _k;

    public double LowPassOutput { get; private set; }
    public double BandPassOutput { get; private set; }
    public double HighPassOutput { get; private set; }

    public void FilterSample(double sample, double frequency, double q)
    {
        if (frequency != _frequency || q != _q)
        {
            (_frequency, _q, _k) = (frequency, q, 1 / q);
            double g = Math.Tan(Math.PI * Math.Min(frequency, StereoSound.SampleRate * .45) / StereoSound.SampleRate);
            _a1 = 1 / (1 + g * (g + _k));
            _a2 = g * _a1;
            _a3 = g * _a2;
        }
        double v3 = sample - _secondState, v1 = _a1 * _firstState + _a2 * v3, v2 = _secondState + _a2 * _firstState + _a3 * v3;
        _firstState = 2 * v1 - _firstState;
        _secondState = 2 * v2 - _secondState;
        (LowPassOutput, BandPassOutput, HighPassOutput) = (v2, v1 * _k, sample - _k * v1 - v2);
    }
}
