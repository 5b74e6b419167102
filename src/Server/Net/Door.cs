using System.Collections.Concurrent;
using System.Net;

namespace Wadi.Server;

/// <summary>
/// Lets connections in. Those on which nobody has logged in are counted by address, so that one address cannot fill the
/// server with silence and shut the players out.
/// </summary>
internal sealed class Door(int strangersOfOneAddress)
{
    private readonly ConcurrentDictionary<IPAddress, int> _strangers = new();

    /// <returns>Null when too many strangers from there wait already.</returns>
    public Guest? Admit(IPAddress address)
    {
        IPAddress home = Household.Of(address);
        if (_strangers.AddOrUpdate(home, 1, static (_, count) => count + 1) <= strangersOfOneAddress) return new(address, () => Forget(home));
        Forget(home);
        return null;
    }

    private void Forget(IPAddress home)
    {
        if (_strangers.AddOrUpdate(home, 0, static (_, count) => count - 1) == 0) _strangers.TryRemove(new(home, 0));
    }
}

/// <summary>One connection, a stranger's until somebody logs in on it or it ends.</summary>
internal sealed class Guest(IPAddress address, Action forget)
{
    private int _hasPassed;

    public IPAddress Address { get; } = address;

    /// <summary>The guest stands at the door no more: somebody has logged in, or the connection has ended.</summary>
    public void Pass()
    {
        if (Interlocked.Exchange(ref _hasPassed, 1) == 0) forget();
    }
}
