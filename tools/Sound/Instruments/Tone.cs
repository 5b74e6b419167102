namespace Wadi.Sound;

/// <summary>One note as it is given to an instrument.</summary>
/// <param name="Frequency">In Hz.</param>
/// <param name="Seconds">How long it is held; it may ring on.</param>
/// <param name="Force">From 0 to 1.</param>
/// <param name="From">The pitch it is slurred from, or 0.</param>
/// <param name="Chance">What makes no two notes alike.</param>
public readonly record struct Tone(double Frequency, double Seconds, double Force, double From, Chance Chance);
