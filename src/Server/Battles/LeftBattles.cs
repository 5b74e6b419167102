using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Battles that were running when their server closed. The next one goes on with them, as if it had always been there.</summary>
internal static class LeftBattles
{
    public static Task Keep(Database database, IEnumerable<Match> matches, long now) => Background.Do("keeping the running battles", () => database.Do(async work =>
    {
        foreach (Match match in matches.Where(static match => match is { StartTime: > 0, Battle.State.phase: not BattlePhase.END }))
        {
            // By the clock as it is now: a battle's own time stands still while the machine sleeps.
            NetObject record = match.Describe([0, 0], [0, 0]).With(new() { [CREATED_AT] = match.StartTime + now - match.Now });
            await work.Run(
                "INSERT INTO left_battles (record, inputs, luck) VALUES (@record, @inputs, @luck)",
                ("record", record.ToJson()), ("inputs", match.WriteInputs()), ("luck", match.Luck));
        }
    }));

    /// <param name="server">The name of the one that takes them up.</param>
    /// <param name="site">Where players find it.</param>
    public static Task TakeUp(Database database, BattleZone zone, string server, string site, long now) => Background.Do("going on with battles", async () =>
    {
        List<(NetObject Record, string Inputs, int Luck)> left = await database.Do(async work =>
        {
            List<(NetObject Record, string, int)> found = await work.Rows(
                "SELECT record, inputs, luck FROM left_battles", static row => (NetObject.Parse(row.GetString(0)), row.GetString(1), row.GetInt32(2)));
            // At once: one that can't be gone on with must not come back for ever.
            await work.Run("DELETE FROM left_battles");
            foreach ((NetObject record, _, _) in found)
            {
                await Challenges.Move(work, record[ID].Long, server, now);
                foreach (NetObject player in record[PLAYERS].Objects.Where(static player => player[ID].Long != 0))
                    await Bookings.Book(work, player[ID].Long, record[ID].Long, server, site, now);
            }
            return found;
        });
        foreach ((NetObject record, string inputs, int luck) in left) zone.GoOn(record, inputs, luck);
    });
}
