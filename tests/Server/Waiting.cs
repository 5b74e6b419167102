using System.Diagnostics;

namespace Wadi.Server.Tests;

public static class Waiting
{
    /// <summary>Does something again and again until the condition holds.</summary>
    public static void Until(Func<bool> holds, Action meanwhile)
    {
        long start = Stopwatch.GetTimestamp();
        while (!holds())
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 60, "waited in vain");
            Thread.Sleep(1);
            meanwhile();
        }
    }
}
