using Wadi.Engine;

namespace Wadi.Client.Platform;

/// <summary>
/// What the device keeps for the player, the proof of who that is among it: it lies where no other user of the machine
/// can read it, and never in a log.
/// </summary>
public static class KeyChainManager
{
    /// <summary>The stored text, or an empty one.</summary>
    public static string GetFromKeyChain(string key) => Application.Current.Secrets.Get(key) ?? "";

    public static void SaveToKeyChain(string keyName, string mValue) => Application.Current.Secrets.Set(keyName, mValue);
}
