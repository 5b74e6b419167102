using Wadi.Engine;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Who is best, here and everywhere.</summary>
internal static class RankingCommands
{
    private const int Places = 200;

    public static void Register(CommandBook book)
    {
        book.Add(GET_TOP_USER, GetPlayers);
        // There are no clans and there has been no season yet.
        book.Add(GET_TOP_TRIBE, static _ => NoRanking());
        book.Add(GET_PREVIOUS_SEASON_LEADERBOARD, static _ => NoRanking());
    }

    private static Answer NoRanking() => new NetObject { [LEADER_BOARD] = new NetArray() };

    /// <summary>Those of one country, or of all.</summary>
    private static async Task<Answer> GetPlayers(Call call)
    {
        bool isLocal = call.Data.Has(LOCATION);
        List<NetObject> board = await call.Work.Rows(
            $"SELECT id, name, level, trophies FROM accounts WHERE name <> '' {(isLocal ? "AND country = @country" : "")} ORDER BY trophies DESC, id LIMIT {Places}",
            static row => new NetObject { [ID] = row.GetInt64(0), [NAME] = row.GetString(1), [LEVEL] = row.GetInt32(2), [DAGGER] = row.GetInt32(3) },
            isLocal ? [("country", call.Data[LOCATION].Text)] : []);
        for (int place = 0; place < board.Count; place++) board[place][RANK] = place + 1;
        return new NetObject { [LEADER_BOARD] = board.ToArray() };
    }
}
