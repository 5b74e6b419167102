namespace Wadi.Sound;

/// <summary>Random numbers that are the same for the same name, so that every rendering gives the same sound.</summary>
public sealed class Chance
{
    private ulong _state;

    public Chance(string name, int take = 0)
    {
        _state = 14695981039346656037;
        foreach (char letter in name) _state = (_state ^ letter) * 1099511628211;
        _state = (_state ^ (ulong)(take + 1)) * 0x9E3779B97F4A7C15 | 1;
        for (int i = 0; i < 4; i++) Next();
    }

    /// <summary>From 0 to 1.</summary>
    public double Next()
    {
        _state ^= _state << 13;
        _state ^= _state >> 7;
        _state ^= _state << 17;
        return (_state >> 11) * (1.0 / (1UL << 53));
    }

    /// <summary>From -1 to 1.</summary>
    public double Either() => Next() * 2 - 1;

    /// <summary>Mostly near 0, with a spread of 1: how far a hand is off.</summary>
    public double Normal() => (Next() + Next() + Next() + Next() - 2) * 1.73;
}
