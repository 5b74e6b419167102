namespace Wadi.Server.Tests;

/// <summary>Clock that stands still until a test sets it to another time. <see cref="FastClock"/> can also run, and has timers.</summary>
public sealed class SettableClock : TimeProvider
{
    public DateTimeOffset Now { get; set; }
    public override DateTimeOffset GetUtcNow() => Now;
}
