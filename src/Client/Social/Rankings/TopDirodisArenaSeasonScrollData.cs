using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Social;

/// <summary>Row data of the first row in the leaderboard of all players: the season's end, and the last season's three best players.</summary>
/// <param name="best">Leaderboard entries of the last season's best players. Empty in the first season.</param>
/// <param name="seasonEndIn">End of the current season, in milliseconds of the server's clock.</param>
public sealed class TopDirodisArenaSeasonScrollData(NetObject[] best, long seasonEndIn) : EnhanceScrollData
{
    /// <summary>Names and trophies of the three best players, the winner first. Places without a player have no name and no trophies.</summary>
    public (string Name, int Trophies)[] topPlayers { get; } = [.. Enumerable.Range(1, 3).Select(place =>
        best.FirstOrDefault(entry => entry[RANK].Int == place) is { } entry
            ? (NameRules.GetDisplayName(entry[NAME].Text, entry[ID].Long), entry[DAGGER].Int) : ("", 0))];
    public bool hasPreviousArena { get; } = best.Length > 0;
    public long seasonEndIn { get; } = seasonEndIn;

    public override Enum type => EnhanceScrollType.TopDirodisArenaSeason;
}
