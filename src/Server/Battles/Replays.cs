using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Battles that are over, as players find them in their logs and watch them again.</summary>
internal static class Replays
{
    private const int Latest = 20;

    /// <summary>How long one is kept, in milliseconds.</summary>
    private const long Lifetime = 7 * 86_400_000L;

    /// <summary>Numbers grow with the time, and still leave room for many in a millisecond.</summary>
    private const long NumbersInMillisecond = 4096;

    public static long NewId(long now) => now * NumbersInMillisecond + Random.Shared.NextInt64(NumbersInMillisecond);

    /// <param name="record">What the log shows.</param>
    /// <param name="inputs">What the players did.</param>
    public static async Task Keep(Transaction work, long id, NetObject record, string inputs, IEnumerable<long> players, long now)
    {
        await work.Run("INSERT INTO replays (id, record, inputs) VALUES (@id, @record, @inputs)", ("id", id), ("record", record.ToJson()), ("inputs", inputs));
        foreach (long player in players) await work.Run("INSERT INTO played (battle, player) VALUES (@id, @player)", ("id", id), ("player", player));
        long oldest = (now - Lifetime) * NumbersInMillisecond;
        await work.Run("DELETE FROM replays WHERE id < @oldest", ("oldest", oldest));
        await work.Run("DELETE FROM played WHERE battle < @oldest", ("oldest", oldest));
    }

    public static async Task<NetObject[]> Log(Transaction work, long player) => [.. await work.Rows(
        $"SELECT record FROM replays JOIN played ON id = battle WHERE player = @player ORDER BY battle DESC LIMIT {Latest}",
        static row => NetObject.Parse(row.GetString(0)), ("player", player))];

    public static async Task<Answer> Get(Call call)
    {
        List<NetObject> found = await call.Work.Rows(
            "SELECT record, inputs FROM replays WHERE id = @id",
            static row => new NetObject { [BATTLE_LOG] = NetObject.Parse(row.GetString(0)), [DATA] = row.GetString(1) }, ("id", call.Data[ID].Long));
        return found is [var replay] ? replay : ServerError.DATA_NOT_FOUND;
    }
}
