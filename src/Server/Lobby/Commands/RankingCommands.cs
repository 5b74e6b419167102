using System.Data.Common;
using Wadi.Engine;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Who is best, here and everywhere, now and last season.</summary>
internal static class RankingCommands
{
    private const int Places = 200, BestOfSeason = 3;

    public static void Register(CommandBook book)
    {
        book.Add(GET_TOP_USER, GetPlayers);
        // There are no clans yet.
        book.Add(GET_TOP_TRIBE, static _ => new NetObject { [LEADER_BOARD] = new NetArray() });
        book.Add(GET_PREVIOUS_SEASON_LEADERBOARD, static async call => new NetObject { [LEADER_BOARD] = await GetLastSeason(call.Work, Places) });
    }

    /// <summary>Those of one country, or of all, and where the player stands among them.</summary>
    private static async Task<Answer> GetPlayers(Call call)
    {
        string? country = call.Data.Has(LOCATION) ? call.Data[LOCATION].Text : null;
        string before = country == null ? "place" : "local";
        List<NetObject> board = await call.Work.Rows(
            $"""
            SELECT id, name, level, trophies, {before} FROM accounts LEFT JOIN standings ON player = id
            WHERE {(country == null ? "" : "country = @country AND")} {Standings.Ranked} ORDER BY {Standings.Order} LIMIT {Places}
            """,
            static row => Describe(row).With(new() { [RANK_CHANGE] = row.IsDBNull(4) ? 0 : row.GetInt32(4) }), ("country", country ?? ""));
        for (int place = 1; place <= board.Count; place++) Place(board[place - 1], place, board[place - 1][RANK_CHANGE].Int);

        var reply = new NetObject { [LEADER_BOARD] = board.ToArray(), [LEGENDARY_DAGGER] = Seasons.TrophiesLeft, [END_AT] = Seasons.EndOf(call.Now) };
        List<int> own = await call.Work.Rows($"SELECT {before} FROM standings WHERE player = @me", static row => row.GetInt32(0), ("me", call.Me.Id));
        Place(reply, await Standings.Find(call.Work, call.Me, country), own.FirstOrDefault());
        if (country == null) reply[TOP_3_PREVIOUS_SEASON] = await GetLastSeason(call.Work, BestOfSeason);
        return reply;
    }

    /// <param name="before">The place at midnight; 0 if there was none.</param>
    private static void Place(NetObject who, int place, int before) => (who[RANK], who[RANK_CHANGE]) = (place, place == 0 || before == 0 ? 0 : before - place);

    private static async Task<NetObject[]> GetLastSeason(Transaction work, int places) => [.. await work.Rows(
        "SELECT id, name, level, season.trophies, place FROM season JOIN accounts ON id = player WHERE place <= @places ORDER BY place",
        static row => Describe(row).With(new() { [RANK] = row.GetInt32(4), [RANK_CHANGE] = 0 }), ("places", places))];

    private static NetObject Describe(DbDataReader row) =>
        new() { [ID] = row.GetInt64(0), [NAME] = row.GetString(1), [LEVEL] = row.GetInt32(2), [DAGGER] = row.GetInt32(3) };
}
