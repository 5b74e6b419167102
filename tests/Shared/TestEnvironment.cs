using System.Net;
using System.Runtime.CompilerServices;

namespace Wadi.Tests;

/// <summary>Makes the tests independent of the settings of the machine.</summary>
internal static class TestEnvironment
{
    /// <summary>Runs before the first test of each test project.</summary>
    [ModuleInitializer]
    public static void RemoveSystemSettings()
    {
        // The client sends the country of the system to the server, and shows it on some screens.
        foreach (string variable in (string[])["LC_ALL", "LC_MESSAGES", "LANG"]) Environment.SetEnvironmentVariable(variable, null);
        // The tests only call servers on this machine. If http_proxy is set without no_proxy, .NET would send these calls to the proxy.
        HttpClient.DefaultProxy = new WebProxy();
    }
}
