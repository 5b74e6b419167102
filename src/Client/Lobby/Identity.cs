using System.Globalization;
using Wadi.Client.Base;
using Wadi.Engine;

namespace Wadi.Client.Lobby;

/// <summary>Who the player is to the lobby: a number and the secret that proves it, kept apart for each server.</summary>
internal static class Identity
{
    /// <summary>-1 for whoever has no account yet.</summary>
    public static (long Id, long Pin) Load()
    {
        KeyStore secrets = Application.Current.Secrets;
        return (Read(secrets.Get("id" + Server)), Read(secrets.Get("pin" + Server)));
    }

    /// <summary>Both in one write: a number without its secret would lock the player out.</summary>
    public static void Save(long id, long pin) =>
        Application.Current.Secrets.Set(("id" + Server, id.ToString(CultureInfo.InvariantCulture)), ("pin" + Server, pin.ToString(CultureInfo.InvariantCulture)));

    /// <summary>The server doesn't know the player any more. What proved it is kept for whoever can bring the account back.</summary>
    public static void PutAside()
    {
        (long id, long pin) = Load();
        Application.Current.Secrets.Set(($"lost{Server} {id}", pin.ToString(CultureInfo.InvariantCulture)));
        Save(-1, -1);
    }

    private static string Server => ServerConfig.Instance?.Realm is { Length: > 0 } realm ? $"@{realm}" : "";

    private static long Read(string? number) => long.TryParse(number, CultureInfo.InvariantCulture, out long read) ? read : -1;
}
