namespace Wadi.Server;

/// <summary>Numbers for whatever is created all the time: they grow with the time, and any server can choose them.</summary>
internal static class Ids
{
    /// <summary>Room for many in a millisecond, in numbers that every way of sending them holds.</summary>
    private const long InMillisecond = 4096;

    public static long New(long now) => First(now) + Random.Shared.NextInt64(InMillisecond);

    /// <summary>The lowest that something of that moment can have.</summary>
    public static long First(long time) => time * InMillisecond;
}
