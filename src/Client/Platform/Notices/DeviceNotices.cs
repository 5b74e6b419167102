using System.Diagnostics;
using Wadi.Engine;

namespace Wadi.Client.Platform;

/// <summary>
/// Notices of the system that come while the game is minimised. No frame runs then, so a timer of the system wakes them.
/// They end with the game: a closed program keeps quiet.
/// </summary>
public sealed class DeviceNotices : IDisposable
{
    private readonly List<Timer> _planned = [];

    /// <summary>Shows a notice at once; the system's own unless a test listens instead.</summary>
    public Action<string, string> Put { get; set; } = Show;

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
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            // The text is an argument of its own, past any shell.
            using Process? _ = Process.Start(new ProcessStartInfo("notify-send", ["--app-name", title, "--", title, message]) { UseShellExecute = false });
        }
        catch (Exception fault) when (fault is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Info($"This system shows no notices: {fault.Message}");
        }
    }
}
