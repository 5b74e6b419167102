using System.Diagnostics;
using Wadi.Engine;

namespace Wadi.Client.Platform;

/// <summary>
/// Notices of the system that come while the game is minimised. No frame runs then, so a timer of the system wakes them.
/// What is to come after the game's end is left with the desktop.
/// </summary>
public sealed class DeviceNotices : IDisposable
{
    private readonly List<Timer> _planned = [];

    /// <summary>Shows a notice at once; the system's own unless a test listens instead.</summary>
    public Action<string, string> Put { get; set; } = Show;

    /// <summary>Who speaks for a closed game. Pictures and tests have nobody.</summary>
    public DesktopTimers? Desktop { get; set; }

    public int Count => _planned.Count;

    public void Send(TimeSpan delay, string title, string message) =>
        _planned.Add(new(_ => Put(title, message), null, delay > TimeSpan.Zero ? delay : TimeSpan.Zero, Timeout.InfiniteTimeSpan));

    public void CancelAll()
    {
        foreach (Timer timer in _planned) timer.Dispose();
        _planned.Clear();
    }

    public void Dispose() => CancelAll();

    /// <summary>Elsewhere than on Linux there are none.</summary>
    private static void Show(string title, string message)
    {
        if (OperatingSystem.IsLinux()) Run(LineFor(title, message));
    }

    internal static string[] LineFor(string title, string message) => ["notify-send", "--app-name", title, "--", title, message];

    /// <summary>Starts a program and does not wait for it. Each text is an argument of its own, past any shell.</summary>
    internal static void Run(string[] line)
    {
        try
        {
            // Its complaints are nothing to a player.
            using Process? _ = Process.Start(new ProcessStartInfo(line[0], line[1..]) { RedirectStandardError = true });
        }
        catch (Exception fault) when (fault is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Info($"This system shows no notices: {fault.Message}");
        }
    }
}
