using System.Numerics;
using BenchmarkDotNet.Attributes;
using Wadi.Rules;
using Wadi.Rules.Tests;

/// <summary>Measures the simulation of battles, without a window.</summary>
[MemoryDiagnoser, ShortRunJob]
public class BattleSimulationBenchmarks
{
    private readonly Battle _battleWith40Troops = new();
    private readonly ScriptedBattleSimulation _scriptedBattle =
        new ScriptedBattleSimulation().SimulateTo(ScriptedBattleSimulation.StandardStepCount);

    public BattleSimulationBenchmarks()
    {
        // The first training battles have no time limit. A normal battle would end during the measurement.
        _battleWith40Troops.State.isOneOfFirstTwoBattles = true;
        _battleWith40Troops.Fight.Init();
        _battleWith40Troops.State.Start();
        CardType[] cards =
        [
            CardType.Knight, CardType.Archer, CardType.BabyDragon, CardType.Minions, CardType.Valkyrie, CardType.IceWizard, CardType.Prince,
            CardType.Musketeer, CardType.SpearGoblins, CardType.Giant, CardType.Wizard, CardType.Bowler, CardType.Princess, CardType.Bomber,
        ];
        for (int i = 0; _battleWith40Troops.World.playerObjectIndex < 23; i++)
        {
            var at = new Vector2(i % 2 * 126 - 63, -26.4f - i / 2 * 9.6f);
            _battleWith40Troops.World.ReleaseCard(cards[i % cards.Length], 1, at, ObjectTeam.PlayerTeam);
            _battleWith40Troops.World.ReleaseCard(cards[i % cards.Length], 1, -at, ObjectTeam.OpponentTeam);
        }
        for (int i = 0; i < 800; i++) SimulateStepWith40FightingTroops();
    }

    /// <summary>
    /// Simulates a step and gives the troops new hit points after it, so that no troop dies and the fight at the bridges goes on.
    /// </summary>
    [Benchmark]
    public void SimulateStepWith40FightingTroops()
    {
        _battleWith40Troops.Fight.OnFixedUpdate();
        foreach (BaseObject troop in _battleWith40Troops.World.objectList) troop.objectHitPoint = troop.objectFutureHitPoint = 1 << 29;
    }

    /// <summary>Simulates a whole battle of three minutes with 192 cards.</summary>
    [Benchmark]
    public ulong SimulateBattleOf7200Steps() =>
        new ScriptedBattleSimulation().SimulateTo(ScriptedBattleSimulation.FullBattleStepCount).StateHash;

    [Benchmark]
    public void SaveBattleSnapshot() => _scriptedBattle.battle.Rewind.Save();

    /// <summary>
    /// Rolls the battle back by three seconds and simulates them again, as for a card that the opponent played three seconds ago.
    /// </summary>
    [Benchmark]
    public void RollBack120Steps() => _scriptedBattle.RollBackAndReplay(ScriptedBattleSimulation.StandardStepCount - 120);
}
