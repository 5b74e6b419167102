namespace Wadi.Server;

/// <summary>Where everybody stood at midnight, so that rankings can tell who has risen since.</summary>
internal static class Standings
{
    /// <summary>Who is ranked, and how.</summary>
    public const string Ranked = "trophies > 0", Order = "trophies DESC, id";

    /// <summary>Writes down the places of all players, in the world and in their country, and those of clans.</summary>
    public static async Task Write(Transaction work)
    {
        await work.Run("DELETE FROM standings");
        await work.Run($"""
            INSERT INTO standings (player, place, local)
            SELECT id, ROW_NUMBER() OVER (ORDER BY {Order}), ROW_NUMBER() OVER (PARTITION BY country ORDER BY {Order}) FROM accounts WHERE {Ranked}
            """);
    }

    /// <summary>A player's place now; 0 for whoever has none.</summary>
    public static async Task<int> Find(Transaction work, Account player, string? country = null)
    {
        if (player.Trophies <= 0) return 0;
        string there = country == null ? "" : "country = @country AND";
        List<long> above = await work.Rows(
            $"SELECT (SELECT COUNT(*) FROM accounts WHERE {there} trophies > @trophies) + (SELECT COUNT(*) FROM accounts WHERE {there} trophies = @trophies AND id < @id)",
            static row => row.GetInt64(0), ("trophies", player.Trophies), ("id", player.Id), ("country", country ?? ""));
        return (int)above[0] + 1;
    }

    /// <summary>The places that those players had at midnight in the world; whoever had none is missing.</summary>
    public static async Task<Dictionary<long, int>> Places(Transaction work, IEnumerable<long> players)
    {
        string ids = string.Join(',', players.Distinct());
        return ids == "" ? [] : (await work.Rows($"SELECT player, place FROM standings WHERE player IN ({ids})", static row => (row.GetInt64(0), row.GetInt32(1))))
            .ToDictionary(static row => row.Item1, static row => row.Item2);
    }
}
