using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server.Tests;

/// <summary>What is left of a battle once it is over.</summary>
public sealed class EndedBattleTests
{
    [Fact]
    public void WhatIsSaidAfterTheEndIsNotInTheReplay()
    {
        var user = new Session(null!, null!, null!, new()) { Site = "" };
        MatchSide[] sides = [new(1, "", 1, 0, [], ObjectTeam.PlayerTeam) { User = user }, new(2, "", 1, 0, [], ObjectTeam.OpponentTeam) { User = user }];
        var match = new Match(1, BattleType.NORMAL, Arena.Arena1, sides, new("1"), now: 1, static _ => Task.FromResult<NetObject>([]));
        long now = 1;
        Say();
        for (; match.Battle.State.phase != BattlePhase.END; now += 1000) match.Advance(now);
        string inputs = match.Inputs;
        Assert.NotEmpty(inputs);
        Say();
        match.Advance(now);
        Assert.Equal((2, inputs), (sides[1].Emotes, match.Inputs));

        void Say() => match.Act(user, new() { [ACTION_ID] = (int)InputAction.Say, [OBJECT_ID] = (int)ChatType.EMOTION_HAPPY });
    }

    [Fact]
    public async Task NobodyIsHeldByABattleThatRunsNoMore()
    {
        const string Server = "here";
        var settings = new ServerSettings { Clock = new FastClock { Speed = 50 } };
        await using Database database = await Database.Open(":memory:");
        await database.Do(work => Bookings.Book(work, player: 1, battle: 7, Server, "http://127.0.0.1:4000", settings.Now));
        await using var matchmaker = new Matchmaker(database, new(database, settings), Server, settings);
        matchmaker.Start();
        Task<List<long>> Booked() => database.Do(static work => work.Rows("SELECT battle FROM bookings", static row => row.GetInt64(0)));
        for (int i = 0; i < 200 && (await Booked()).Count > 0; i++) await Task.Delay(10);
        Assert.Empty(await Booked());
    }
}
