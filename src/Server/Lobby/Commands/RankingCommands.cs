using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Who is best, here and everywhere, and whose battles are worth watching.</summary>
internal static class RankingCommands
{
    private const int Places = 200;

    public static void Register(CommandBook book)
    {
        book.Add(GET_TOP_USER, GetPlayers);
        // There are no clans and there has been no season yet.
        book.Add(GET_TOP_TRIBE, static _ => NoRanking());
        book.Add(GET_PREVIOUS_SEASON_LEADERBOARD, static _ => NoRanking());
        // Nobody has chosen the battles that are worth watching.
        book.Add(GET_BATTLE_TV, static call => new NetObject { [BATTLE_LOG_TIVI] = new NetArray(), [BATTLE_TV_NEXT_RESET_AT] = Days.Next(call.Now) });
        book.Add(GET_REPLAY, Replays.Get);
        foreach (string replay in (string[])[GET_SHARED_REPLAY, GET_BATTLE_TV_REPLAY]) book.Add(replay, static _ => ServerError.DATA_NOT_FOUND);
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
