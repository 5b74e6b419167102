using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server.Tests;

/// <summary>Many who want the same at once, from two servers on one database and from one on a file.</summary>
[Collection(nameof(Postgres))]
public sealed class ClanRaceTests(Postgres postgres)
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task OfAHundredWhoWantTheLastPlaceOneGetsIt(bool isShared)
    {
        await using Settlers settlers = await Come(isShared);
        await settlers.Invite(Enumerable.Range(1, 149).Select(static id => (long)id));
        long clan = (await settlers.Found(1))[TRIBE][ID].Long;
        for (int id = 2; id <= 49; id++) await settlers.Try(id, JOIN_TRIBE, clan);
        int[] errors = await Task.WhenAll(Enumerable.Range(50, 100).Select(id => settlers.Try(id, JOIN_TRIBE, clan)));
        Assert.Equal((1, 99), (errors.Count(static error => error == 0), errors.Count(static error => error == ServerError.TRIBE_IS_FULL)));
        await settlers.Check();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task AClanHasOneLeaderWhateverHappensAtOnce(bool isShared)
    {
        await using Settlers settlers = await Come(isShared);
        await settlers.Invite(1, 2, 3, 4);
        for (int round = 0; round < 20; round++)
        {
            // The leader leaves while he promotes another, who leaves too.
            long clan = (await settlers.Found(1, $"Round {round}"))[TRIBE][ID].Long;
            await settlers.Try(2, JOIN_TRIBE, clan);
            await settlers.Try(3, JOIN_TRIBE, clan);
            await settlers.Try(1, PROMOTE_ELDER, 2);
            await settlers.Try(1, PROMOTE_COLEADER, 2);
            await Task.WhenAll(settlers.Try(1, PROMOTE_LEADER, 2), settlers.Try(1, LEAVE_TRIBE), settlers.Try(2, LEAVE_TRIBE), settlers.Try(3, KICK_MEMBER, 2), settlers.Try(4, JOIN_TRIBE, clan));
            await settlers.Check();
            // The last member leaves while another joins.
            await Task.WhenAll(settlers.Try(3, LEAVE_TRIBE), settlers.Try(4, LEAVE_TRIBE), settlers.Try(1, JOIN_TRIBE, clan));
            await settlers.Check();
            foreach (long player in (long[])[1, 2, 3, 4]) await settlers.Try(player, LEAVE_TRIBE);
            await settlers.Work(static async work => (await work.Load<Account>(1))!.Gold = 2000);
        }
    }

    private Task<Settlers> Come(bool isShared)
    {
        if (!isShared) return Settlers.Come(":memory:");
        // Both together must find room there.
        string address = $"{postgres.CreateDatabase()};Maximum Pool Size=40";
        return Settlers.Come(address, address);
    }
}
