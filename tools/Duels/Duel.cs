using Wadi.Rules;

namespace Wadi.Duels;

/// <summary>One battle without a window, from the first step to the last.</summary>
internal sealed class Duel
{
    private readonly Battle _battle = new();

    /// <summary>Where the lower side's player comes from, given the battle.</summary>
    public delegate Opponent Seat(Battle battle, ObjectTeam team, int seed);

    public Duel(Seat lower, Seat upper, int lowerLevel, int upperLevel, int seed)
    {
        _battle.State.homeLevel = lowerLevel;
        _battle.State.enemyLevel = upperLevel;
        Opponent player = lower(_battle, ObjectTeam.PlayerTeam, seed);
        _battle.Opponent = upper(_battle, ObjectTeam.OpponentTeam, seed + 1);
        _battle.Fight.Init();
        _battle.State.Start();
        while (_battle.State.phase != BattlePhase.END)
        {
            player.DoUpdate();
            _battle.Fight.OnFixedUpdate();
        }
    }

    public BattleState State => _battle.State;
    public int Towers => Standing(3, ObjectTeam.PlayerTeam) + Standing(3, ObjectTeam.OpponentTeam);
    private int Standing(int of, ObjectTeam team) => of - _battle.World.BuildingsOf(team).Count(static b => b.IsHardTarget() && !b.isDie);
}
