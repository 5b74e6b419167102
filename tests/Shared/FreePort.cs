using System.Net.NetworkInformation;

namespace Wadi.Tests;

/// <summary>Finds ports for servers that must know their own address before they start.</summary>
public static class FreePort
{
    // The system gives the ports from 32768 on to outgoing connections. Such a connection of a test that runs at the same time could take
    // the port before the server opens it.
    private const int FirstPort = 20_000, EndPort = 32_000;

    private static int _lastPort = Random.Shared.Next(FirstPort, EndPort);

    public static int Find()
    {
        HashSet<int> used = [.. IPGlobalProperties.GetIPGlobalProperties().GetActiveTcpListeners().Select(static listener => listener.Port)];
        while (true)
        {
            // Each call returns another port, also when the server that uses the previous one has not started yet.
            int port = FirstPort + Interlocked.Increment(ref _lastPort) % (EndPort - FirstPort);
            if (!used.Contains(port)) return port;
        }
    }
}
