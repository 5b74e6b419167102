using System.Numerics;

namespace Wadi.Rules;

/// <summary>Throws itself at its target, once. Nobody can stop it in its leap, not even another that leaps at it.</summary>
public sealed class Spirit : RangeUnit
{
    private bool isLeapingAtSpirit;

    /// <summary>Where the other one was last seen.</summary>
    private Vector2 spiritPlace;

    public override bool CanBeAttacked(BaseObject? attacker) => objectState != ObjectState.StartAttack && base.CanBeAttacked(attacker);

    public override void AttackTarget()
    {
        if (target is Spirit) (isLeapingAtSpirit, spiritPlace) = (true, target.currentPosition);
        else if (target != null) isLeapingAtSpirit = false;
        if (!isLeapingAtSpirit) base.AttackTarget();
        else if (IsDue(frameToDealDamage, dealDamageFrame)) DealDamageToTarget();
    }

    /// <summary>What it does to all around is up to its shot, for nothing else is left of it.</summary>
    public override void DealDamageToTarget()
    {
        // Another spirit may be gone by now: this one lands where it was.
        if (isLeapingAtSpirit) battle.Projectiles.Shoot(ProjectileProperties.At(spiritPlace, this, projectileReference!));
        else base.DealDamageToTarget();
        ForceDieUnit();
    }

    protected override void VisitSlots(Slots slots)
    {
        base.VisitSlots(slots);
        slots.Bool(81, ref isLeapingAtSpirit);
        slots.Place(82, 83, ref spiritPlace);
    }
}
