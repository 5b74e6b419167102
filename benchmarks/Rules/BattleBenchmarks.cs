using System.Numerics;
using BenchmarkDotNet.Attributes;
using Wadi.Rules;
using Wadi.Rules.Tests;

/// <summary>Battles without a window.</summary>
[MemoryDiagnoser, ShortRunJob]
public class BattleBenchmarks
{
    private readonly Battle _melee = new();
    private readonly Scripted _battle = new Scripted().PlayTo(Scripted.Steps);

    public BattleBenchmarks()
    {
        _melee.State.isFirstTraining = true;
        _melee.Fight.Init();
        _melee.State.Start();
        CardType[] cards =
        [
            CardType.Knight, CardType.Archer, CardType.BabyDragon, CardType.Minions, CardType.Valkyrie, CardType.IceWizard, CardType.Prince,
            CardType.Musketeer, CardType.SpearGoblins, CardType.Giant, CardType.Wizard, CardType.Bowler, CardType.Princess, CardType.Bomber,
        ];
        for (int i = 0; _melee.World.playerObjectIndex < 23; i++)
        {
            var at = new Vector2(i % 2 * 126 - 63, -26.4f - i / 2 * 9.6f);
            _melee.World.ReleaseCard(cards[i % cards.Length], 1, at, ObjectTeam.PlayerTeam);
            _melee.World.ReleaseCard(cards[i % cards.Length], 1, -at, ObjectTeam.OpponentTeam);
        }
        for (int i = 0; i < 800; i++) StepOf40FightingTroops();
    }

    /// <summary>Nobody ever falls, so the fight goes on at the bridges.</summary>
    [Benchmark]
    public void StepOf40FightingTroops()
    {
        _melee.Fight.OnFixedUpdate();
        foreach (BaseObject thing in _melee.World.objectList) thing.objectHitPoint = thing.objectFutureHitPoint = 1 << 29;
    }

    /// <summary>Three minutes with 192 cards, from the first step to the last.</summary>
    [Benchmark]
    public ulong ReplayOf7200Steps() => new Scripted().PlayTo(Scripted.AllSteps).Hash;

    [Benchmark]
    public void Snapshot() => _battle.battle.Rewind.Save();

    /// <summary>For a card that comes three seconds late.</summary>
    [Benchmark]
    public void GoBack120StepsAndReturn() => _battle.GoBackAndReturn(Scripted.Steps - 120);
}
