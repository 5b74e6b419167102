using System.Numerics;

namespace Wadi.Rules.Tests;

/// <summary>Who plays against somebody without a partner.</summary>
public sealed class OpponentTests
{
    private const ObjectTeam Lower = ObjectTeam.PlayerTeam, Upper = ObjectTeam.OpponentTeam;

    private static readonly PlayerCard[] Deck =
        [.. new[] { CardType.Knight, CardType.Archer, CardType.Minions, CardType.Cannon }.Select(static card => new PlayerCard(card, 1, 1, CardStatus.Active, false))];

    [Theory]
    [InlineData(NPC.AI1, NPC.AI12)]
    [InlineData(NPC.AI6, NPC.AI9)]
    public void OpponentsPlayTheSameOnEitherSide(NPC one, NPC other)
    {
        (Battle battle, Opponent second) = Begin(one, other, isFlipped: false);
        (Battle flipped, Opponent flippedSecond) = Begin(one, other, isFlipped: true);
        while (battle.State.phase != BattlePhase.END)
        {
            for (int i = 0; i < 100; i++)
            {
                Step(battle, second);
                Step(flipped, flippedSecond);
            }
            Assert.Equal(battle.GetStateHash(), flipped.GetStateHash());
        }
        Assert.NotEqual(0, battle.State.homeCrown + battle.State.enemyCrown);
    }

    [Fact]
    public void ACardCostsAndGoesToTheEndOfTheDeck()
    {
        (Field field, AIManager ai) = Alone();
        CardType[] deck = [.. ai.deckOfCard];
        Assert.True(ai.AddUnit(CardType.Knight, new(-66, 4)) > 0);
        Assert.Equal([.. deck.Where(static card => card != CardType.Knight), CardType.Knight], ai.deckOfCard);
        Assert.Equal(3, field.State.currentEnemyElixir, 3);
        // Not so near to the river.
        Assert.Equal(new(-66, 10), Assert.Single(field.Step(41).World.opponentUnit).currentPosition);

        ai.DoUpdate();
        Assert.Equal(-1, Spend(ai, field));

        static int Spend(AIManager ai, Field field)
        {
            field.State.PayElixir(Upper, field.State.currentEnemyElixir);
            while (ai.robotCurrentElixir > 1) ai.DoUpdate();
            return ai.AddUnit(CardType.Knight, Vector2.Zero);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"sl\": [], \"ds\": [{\"un\": [103], \"cu\": [\"100\"], \"dp\": []}], \"ap\": []}")]
    [InlineData("{\"sl\": [{\"lc\": [\"1.0\"], \"ol\": []}], \"ds\": [], \"ap\": []}")]
    [InlineData("{\"sl\": [], \"ds\": []}")]
    public void ABrokenTableLeavesTheRestEmpty(string text) => Assert.Empty(Priorities.Parse(text, false).attackPriority);

    [Fact]
    public void AScriptIsPlayedInTime()
    {
        var field = new Field(takesSnapshots: false);
        field.battle.Opponent = Opponents.For(field.battle, NPCReference.Get(NPC.Npc2)!, Deck, seed: 1);
        for (int i = 1; i <= 3; i++) field.Tower(i, Lower).objectHitPoint = 1 << 20;
        List<(float, int)> arrivals = [];
        for (int i = 0; i < 60 * 40; i++)
        {
            int before = field.World.opponentObjectIndex;
            field.Step();
            if (field.World.opponentObjectIndex != before) arrivals.Add((field.State.battleTime, field.World.opponentObjectIndex - before));
        }
        Assert.Equal([(8, 3), (20, 1), (24, 2), (53, 3)], arrivals.Select(static a => ((int)a.Item1, a.Item2)));
    }

    private static (Field, AIManager) Alone()
    {
        var field = new Field(takesSnapshots: false);
        var ai = new AIManager(field.battle, Upper, 1, NPC.AI1, Deck, Deck);
        ai.DoUpdate();
        return (field, ai);
    }

    private static (Battle, Opponent) Begin(NPC one, NPC other, bool isFlipped)
    {
        var battle = new Battle { homeTeam = isFlipped ? Upper : Lower };
        battle.State.homeLevel = battle.State.enemyLevel = 5;
        Opponent first = For(one, other, isFlipped ? Upper : Lower, 1), second = For(other, one, isFlipped ? Lower : Upper, 2);
        battle.Fight.Init();
        battle.State.Start();
        battle.Opponent = first;
        return (battle, second);

        Opponent For(NPC self, NPC enemy, ObjectTeam team, int seed) => Opponents.For(battle, NPCReference.Get(self)!, CardsOf(enemy), team: team, seed: seed);
        static IReadOnlyList<PlayerCard> CardsOf(NPC npc) => PredefinedDeckReference.Get(NPCReference.Get(npc)!.predefinedDeck)!.cardList;
    }

    private static void Step(Battle battle, Opponent second)
    {
        battle.Enter();
        if (battle.State.phase != BattlePhase.END) second.DoUpdate();
        battle.Fight.OnFixedUpdate();
    }
}
