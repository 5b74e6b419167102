namespace Wadi.Client.Tests;

/// <summary>Stands in for the session of a Linux desktop, and notes which timers it is asked for. Whatever runs meanwhile in this process finds it, too.</summary>
internal sealed class ScriptedDesktop : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory();
    private readonly (string Name, string? Value)[] _before = [.. new[] { "PATH", "XDG_RUNTIME_DIR", "TZ" }.Select(static name => (name, Environment.GetEnvironmentVariable(name)))];

    private FileInfo[] Calls => _folder.GetFiles("*.call");

    public ScriptedDesktop()
    {
        foreach (string program in (string[])["systemd-run", "systemctl"])
        {
            string file = Path.Combine(_folder.FullName, program);
            // Each call becomes a file of its own, which is there only once it is whole.
            File.WriteAllText(file, $"#!/bin/sh\nprintf '%s\\n' \"$@\" > {_folder}/$$ && mv {_folder}/$$ {_folder}/$$.call\n");
            if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(file, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        }
        _folder.CreateSubdirectory("systemd");
        File.WriteAllText(Path.Combine(_folder.FullName, "systemd", "private"), "");
        Environment.SetEnvironmentVariable("PATH", $"{_folder}:{_before[0].Value}");
        Environment.SetEnvironmentVariable("XDG_RUNTIME_DIR", _folder.FullName);
        // Where most players are.
        Environment.SetEnvironmentVariable("TZ", "Asia/Riyadh");
        TimeZoneInfo.ClearCachedData();
    }

    /// <summary>Waits for so many calls and gives the arguments of each, the first call first.</summary>
    public string[][] Hear(int calls)
    {
        Assert.True(SpinWait.SpinUntil(() => Calls.Length >= calls, TimeSpan.FromSeconds(60)));
        return [.. Calls.OrderBy(static file => file.LastWriteTimeUtc).Select(static file => File.ReadAllLines(file.FullName))];
    }

    public void Dispose()
    {
        foreach ((string name, string? value) in _before) Environment.SetEnvironmentVariable(name, value);
        TimeZoneInfo.ClearCachedData();
        _folder.Delete(recursive: true);
    }
}
