using Wadi.Rules;

namespace Wadi.Duels;

/// <summary>Who has won how often, and how the battles went.</summary>
internal sealed class Standings(int profiles)
{
    private readonly float[] _points = new float[profiles];
    private readonly int[] _battles = new int[profiles];
    private readonly Lock _lock = new();
    private int _count;
    private int _draws;
    private int _towers;
    private float _seconds;

    /// <summary>Counts a battle; a draw is half a win for both.</summary>
    /// <param name="upper">-1 for somebody who is not in the table.</param>
    public void Add(int lower, int upper, Duel duel)
    {
        float points = duel.State.EndStatus switch { BattleEndStatus.PlayerWin => 1, BattleEndStatus.Draw => 0.5f, _ => 0 };
        lock (_lock)
        {
            Count(lower, points);
            if (upper >= 0) Count(upper, 1 - points);
            _count++;
            _towers += duel.Towers;
            _seconds += duel.State.battleTime;
            if (duel.State.EndStatus == BattleEndStatus.Draw) _draws++;
        }
    }

    public float WinRate(int profile) => _points[profile] / Math.Max(1, _battles[profile]);

    public override string ToString() => $"{_count} battles, {_seconds / _count:F0} s and {(float)_towers / _count:F1} towers each, {_draws} draws";

    private void Count(int profile, float points)
    {
        _points[profile] += points;
        _battles[profile]++;
    }
}
