namespace Wadi.Server;

/// <summary>On what an account can be played. Each device has a secret number of its own.</summary>
internal static class Devices
{
    private const int LongestName = 100;

    /// <summary>Each of them costs time at a login.</summary>
    private const int Most = 5;

    /// <summary>Lets a device in, also one that was there before. The one that came first goes when there are too many.</summary>
    /// <param name="pin">As it is kept.</param>
    public static async Task Add(Transaction work, long account, string device, string pin)
    {
        device = device[..Math.Min(device.Length, LongestName)];
        await work.Run("DELETE FROM devices WHERE account = @id AND device = @device", ("id", account), ("device", device));
        await work.Run(
            "INSERT INTO devices (account, device, pin, number) SELECT @id, @device, @pin, COALESCE(MAX(number), 0) + 1 FROM devices WHERE account = @id",
            ("id", account), ("device", device), ("pin", pin));
        await work.Run(
            "DELETE FROM devices WHERE account = @id AND device NOT IN (SELECT device FROM devices WHERE account = @id ORDER BY number DESC LIMIT @most)",
            ("id", account), ("most", Most));
    }
}
