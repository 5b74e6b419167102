namespace Wadi.Sound;

/// <summary>
/// Generates noise. White noise hisses, pink noise is softer, brown noise is a deep rumble, and dust consists of single crackles.
/// </summary>
/// <param name="noiseKind">Kind of noise: "white", "pink", "brown" or "dust".</param>
/// <param name="density">Fraction of the samples that are crackles, for dust.</param>
/// <param name="random">Source of the random numbers.</param>
public sealed class NoiseSource(string noiseKind, double density, SeededRandom random)
{
    // States of three low-pass filters. Their sum with the white noise is pink noise. Brown noise uses only the first one.
    private double _slowNoise, _mediumNoise, _fastNoise;

    public double NextSample()
    {
        double white = random.NextSigned();
        switch (noiseKind)
        {
            case "white":
                return white;
            case "pink":
                _slowNoise = .99765 * _slowNoise + white * .099;
                _mediumNoise = .963 * _mediumNoise + white * .2965;
                _fastNoise = .57 * _fastNoise + white * 1.0527;
                return (_slowNoise + _mediumNoise + _fastNoise + white * .1848) * .3;
            case "brown":
                return _slowNoise = _slowNoise * .995 + white * .09;
            case "dust":
                return random.NextFraction() < density ? white * 4 : 0;
            default:
                throw new DefinitionException($"there is no noise '{noiseKind}'");
        }
    }
}
