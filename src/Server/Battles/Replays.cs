using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Battles that are over, as players find them in their logs and in the replay channel, and watch them again.</summary>
internal static class Replays
{
    private const int LatestOwn = 20, BestOfArena = 10, WatchedBattles = 50;

    /// <summary>How long one is kept, and how long the channel of an arena stays the same, in milliseconds.</summary>
    private const long Lifetime = 7 * 86_400_000L, ChannelTime = 600_000;

    /// <summary>Numbers grow with the time, and still leave room for many in a millisecond.</summary>
    private const long NumbersInMillisecond = 4096;

    public static void Register(CommandBook book)
    {
        book.Add(GET_BATTLE_TV, GetChannel);
        book.Add(GET_REPLAY, Get);
        book.Add(GET_BATTLE_TV_REPLAY, Watch);
        // There are no clans to share one with yet.
        book.Add(GET_SHARED_REPLAY, static _ => ServerError.DATA_NOT_FOUND);
    }

    public static long NewId(long now) => now * NumbersInMillisecond + Random.Shared.NextInt64(NumbersInMillisecond);

    /// <param name="record">What lists show of it.</param>
    public static async Task Keep(Transaction work, Match match, NetObject record, long now)
    {
        MatchSide[] players = [.. match.Sides.Where(static side => !side.IsComputer)];
        await work.Run(
            "INSERT INTO replays (id, arena, trophies, views, record, inputs) VALUES (@id, @arena, @trophies, 0, @record, @inputs)",
            ("id", match.Id), ("arena", (int)match.Arena), ("trophies", players.Sum(static side => side.Trophies)),
            ("record", record.ToJson()), ("inputs", match.Inputs));
        foreach (MatchSide player in players) await work.Run("INSERT INTO played (battle, player) VALUES (@id, @player)", ("id", match.Id), ("player", player.Id));
        long oldest = (now - Lifetime) * NumbersInMillisecond;
        await work.Run("DELETE FROM replays WHERE id < @oldest", ("oldest", oldest));
        await work.Run("DELETE FROM played WHERE battle < @oldest", ("oldest", oldest));
    }

    /// <summary>The player's latest battles.</summary>
    public static async Task<NetObject[]> GetLog(Transaction work, long player) => [.. await work.Rows(
        $"SELECT record FROM replays JOIN played ON id = battle WHERE player = @player ORDER BY battle DESC LIMIT {LatestOwn}",
        static row => NetObject.Parse(row.GetString(0)), ("player", player))];

    /// <summary>The battles of an arena's best players.</summary>
    private static async Task<Answer> GetChannel(Call call)
    {
        List<NetObject> best = await call.Work.Rows(
            $"SELECT record, views FROM replays WHERE arena = @arena ORDER BY trophies DESC, id DESC LIMIT {BestOfArena}",
            static row => NetObject.Parse(row.GetString(0)).With(new() { [VIEW_COUNT] = row.GetInt32(1) }), ("arena", call.Data[ARENA].Int));
        return new NetObject { [BATTLE_LOG_TIVI] = best.ToArray(), [BATTLE_TV_NEXT_RESET_AT] = call.Now + ChannelTime };
    }

    private static async Task<Answer> Get(Call call)
    {
        List<NetObject> found = await call.Work.Rows(
            "SELECT record, inputs FROM replays WHERE id = @id",
            static row => new NetObject { [BATTLE_LOG] = NetObject.Parse(row.GetString(0)), [DATA] = row.GetString(1) }, ("id", call.Data[ID].Long));
        if (found is not [var replay]) return ServerError.DATA_NOT_FOUND;
        call.Me.FindAchievement(Achievement.TVDirodi)?.SetProgress(1);
        return replay;
    }

    /// <summary>Somebody watches a battle of the channel, which counts.</summary>
    private static async Task<Answer> Watch(Call call)
    {
        long id = call.Data[ID].Long;
        Answer replay = await Get(call);
        if (replay.IsRefused) return replay;
        await call.Work.Run("UPDATE replays SET views = views + 1 WHERE id = @id", ("id", id));
        List<long> watched = call.Me.WatchedBattles;
        if (!watched.Contains(id)) watched.Add(id);
        if (watched.Count > WatchedBattles) watched.RemoveAt(0);
        call.Me.Count(QuestDeed.WatchReplay());
        return replay;
    }
}
