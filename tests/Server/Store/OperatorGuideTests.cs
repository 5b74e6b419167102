using System.Data.Common;
using System.Text.RegularExpressions;
using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server.Tests;

/// <summary>The guide for owners of a server (docs/running-a-server.md) contains SQL statements. These tests run them.</summary>
[Collection(nameof(PostgresServer))]
public sealed partial class OperatorGuideTests(PostgresServer postgres)
{
    private const long LaylaId = 7_000_000_007, FriendId = 5;
    private static readonly string OperatorGuideText = File.ReadAllText(Path.Combine(ContentFolder.FindPath(), "../docs/running-a-server.md"));

    [Theory]
    [InlineData("SQLite", "SELECT name FROM sqlite_schema WHERE type = 'table'")]
    [InlineData("PostgreSQL", "SELECT tablename FROM pg_tables WHERE schemaname = 'public'")]
    public async Task StatementsOfTheGuideWorkAndDeleteAllDataOfAPlayer(string system, string tableNamesSql)
    {
        await using Database database = await Database.Open(system == "SQLite" ? ":memory:" : postgres.CreateDatabase());
        List<Email> sentEmails = [];
        var clock = new FastClock();
        var commands = new CommandRegistry(database, new() { Clock = clock, SendEmail = sentEmails.Add });
        await database.Execute(async work =>
        {
            foreach (long id in (long[])[LaylaId, FriendId])
                work.Add(new Account { Id = id, Trophies = 10, Level = GameConstants.UNLOCK_CLAN_LEVEL, Gold = GameConstants.CREATE_CLAN_COST });
            await DeviceStore.Add(work, LaylaId, "Layla's tablet", "");
            await new ProviderIdentities("https://id.example.org").LinkPlayer(work, "layla", LaylaId);
        });
        await RunCommand(FriendId, CREATE_TRIBE, new() { [NAME] = "Herons", [TYPE] = (int)ClanPolicy.PUBLIC, [LOCATION] = "SA" });
        await RunCommand(FriendId, ADD_TRACKED_DATA, new() { [DATA] = "A_Tribe_Created" });
        await RunCommand(LaylaId, SET_NAME, new() { [NAME] = "Layla" });
        await RunCommand(LaylaId, GET_CODE_TO_ACTIVATE_BY_EMAIL, new() { [EMAIL] = "layla@example.net" });
        await RunCommand(LaylaId, VERIFY_ACTIVATION_CODE, new() { [CODE] = int.Parse(sentEmails[0].Subject[^6..]) });
        clock.AdvanceTime(TimeSpan.FromMinutes(1));
        await RunCommand(LaylaId, GET_CODE_TO_ACTIVATE_BY_EMAIL, new() { [EMAIL] = "layla@example.com" });
        await RunCommand(LaylaId, JOIN_TRIBE, new() { [ID] = (await database.Execute(static work => work.Query<long>("SELECT id FROM clans")))[0] });
        await RunCommand(LaylaId, SEND_CHAT_MESSAGE, new() { [MESSAGE] = "Greetings from Layla" });
        await RunCommand(FriendId, SEND_TRIBE_MAIL, new() { [TITLE] = "Today", [MESSAGE] = "Be there!" });
        await RunCommand(FriendId, PROMOTE_ELDER, new() { [ID] = LaylaId });
        await RunCommand(LaylaId, LEAVE_TRIBE, []);
        await database.Execute(RankingSeasonManager.StoreResults);

        string[] guideLines = [.. SqlBlockPattern().Matches(OperatorGuideText).SelectMany(static block => block.Groups[1].Value.Split('\n'))];
        List<string> remainingRows = await database.Execute(async work =>
        {
            foreach (string statement in string.Join('\n',
                guideLines.Where(line => !DatabaseSystemPattern().IsMatch(line) || line.EndsWith(system))
                    .Select(static line => SqlCommentPattern().Replace(line, ""))).Split(";\n"))
            {
                int rowCount = await CountRows(work, statement);
                if (statement.Trim().StartsWith("SELECT")) Assert.True(rowCount > 0, statement);
            }
            List<string> rows = [];
            foreach (string table in await work.Query<string>(tableNamesSql))
                rows.AddRange(await work.Query($"SELECT * FROM {table}",
                    row => $"{table}: {string.Join(' ', Enumerable.Range(0, row.FieldCount).Select(row.GetValue))}"));
            return rows;
        });
        // If the player was excluded from the rankings, only the id stays in the database. Nothing connects this id with a person any more.
        Assert.DoesNotContain(remainingRows.Except([$"unranked: {LaylaId}"]),
            static row => row.Contains("layla", StringComparison.OrdinalIgnoreCase) || row.Contains($"{LaylaId}"));

        static async Task<int> CountRows(Transaction work, string statement)
        {
            try
            {
                return (await work.Query(statement, static _ => 0)).Count;
            }
            catch (DbException fault)
            {
                throw new InvalidOperationException(
                    $"docs/running-a-server.md contains an SQL statement that fails when all its statements run in their order:\n{statement}\n{fault.Message}");
            }
        }

        async Task RunCommand(long player, string command, NetObject data) =>
            Assert.Equal((command, 0), (command, (await commands.Run(new(player, "", ""), command, data))[ERROR_CODE].Int));
    }

    /// <summary>
    /// Fails if there is a new table with texts. If it contains data of players, add it to the statements in the guide. If it does not, or
    /// if its rows are deleted automatically, add it to the list in this test.
    /// </summary>
    [Fact]
    public async Task DeletionGuideCoversAllTablesWithPlayersTexts()
    {
        await using Database database = await Database.Open(":memory:");
        List<string> tables = await database.Execute(static work => work.Query<string>(
            "SELECT DISTINCT tables.name FROM sqlite_schema AS tables JOIN pragma_table_info(tables.name) AS columns ON columns.type = 'TEXT' WHERE tables.type = 'table' ORDER BY 1"));
        Assert.Equal(
            ["bookings", "calendar", "challenges", "clans", "left_battles", "link_codes", "news", "presence", "pushes", "rations",
                "replays", "searches", "servers", "standings", "steps"],
            tables.Where(static table => !Regex.IsMatch(OperatorGuideText, $@"DELETE FROM {table} WHERE \w+ IN \(SELECT id FROM gone\)")));
    }

    [GeneratedRegex("```sql\n(.+?)\n```", RegexOptions.Singleline)]
    private static partial Regex SqlBlockPattern();

    [GeneratedRegex("-- (SQLite|PostgreSQL)$")]
    private static partial Regex DatabaseSystemPattern();

    [GeneratedRegex(" +-- .*$")]
    private static partial Regex SqlCommentPattern();
}
