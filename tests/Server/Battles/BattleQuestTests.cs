using Wadi.Rules;

namespace Wadi.Server.Tests;

/// <summary>What battles do for the quests of the day.</summary>
public sealed class BattleQuestTests
{
    [Fact]
    public void WhoeverIsBeatenCountsForTheHunter()
    {
        MatchSide hunter = new(1, "", 5, 0, [], ObjectTeam.PlayerTeam), prey = new(2, "", 5, 400, [], ObjectTeam.OpponentTeam);
        var battle = new Battle { Effects = new Casualties([hunter, prey]) };
        battle.Fight.Init();
        battle.State.Start();
        // They run into the hunter's towers; the hut crumbles far from them.
        battle.World.ObjectRelease(CardType.Skeletons, 4, 1, new(0, -40), ObjectTeam.OpponentTeam, 1, false);
        battle.World.ObjectRelease(CardType.Tombstone, 10, 1, new(0, 120), ObjectTeam.OpponentTeam, 1, false);
        while (battle.State.battleTime < 60) battle.Fight.OnFixedUpdate();

        var account = new Account { Quests = [new(QuestId.KILL_CHARACTER_SMALL, (int)UnitType.Skeleton), new(QuestId.KILL_BUILDING_CARD_BIG), new(QuestId.WIN_MATCH_HIGHER_LEAGUE)] };
        BattleQuests.Count(account, hunter, prey, battle.State, hasWon: true);

        Assert.Empty(hunter.Beaten);
        Assert.InRange(account.Quests[0].progress, 3, 40);
        Assert.Equal((0, 1), (account.Quests[1].progress, account.Quests[2].progress));
    }
}
