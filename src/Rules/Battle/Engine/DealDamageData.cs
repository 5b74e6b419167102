using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// A hit that waits for the damage phase of the step: on one object, or on all in an area. It names its target instead of
/// holding it, so that a snapshot can keep it as it is.
/// </summary>
public readonly record struct DealDamageData
{
    public int targetIndex { get; init; }
    public ObjectTeam targetTeam { get; init; }
    public int damage { get; init; }
    public int crownTowerDamage { get; init; }

    /// <summary>A shot, whose damage was booked when it was fired.</summary>
    public bool isRangeAttack { get; init; }
    public string attackerName { get; init; }

    public bool isAOE { get; init; }
    public Vector2 position { get; init; }
    public ObjectTeam attackerTeam { get; init; }

    /// <summary>Big tiles.</summary>
    public float effectRadius { get; init; }
    public bool attackGround { get; init; }
    public bool attackAir { get; init; }

    internal void AddTo(ref StateHash hash)
    {
        hash.Add(targetIndex);
        hash.Add(targetTeam);
        hash.Add(attackerTeam);
        hash.Add(damage);
        hash.Add(position);
    }
}
