namespace Wadi.Engine.Tests;

/// <summary>Counts the bytes that an action leaves behind.</summary>
internal static class Garbage
{
    /// <summary>
    /// The least of several tries: when another test makes the collector run meanwhile, the rest of this thread's buffer
    /// counts as used.
    /// </summary>
    public static long Of(Action action)
    {
        long least = long.MaxValue;
        for (int i = 0; i < 10 && least > 0; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
