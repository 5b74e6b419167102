using System.Numerics;
using Wadi.Rules;

namespace Wadi.Data;

/// <summary>One troop or building of a duel, at the strength of a common card's first level. Lengths are big tiles, times seconds.</summary>
internal sealed class Fighter
{
    public readonly BaseUnitReference unit;
    public readonly Strength strength;
    public readonly ProjectileReference? shot;

    /// <summary>The distance that it covers in a second, the field being as much longer than wide as its tiles.</summary>
    public readonly float speed;
    public Vector2 place;
    public float health, shield;

    /// <summary>Until it can strike again, until it spawns again, and how long it has burnt the same target.</summary>
    public float attackWait, spawnWait, burning;
    public Fighter? target;

    public Fighter(BaseUnitReference unit, Strength strength, GameData data, Vector2 place)
    {
        (this.unit, this.strength, this.place) = (unit, strength, place);
        shot = data.Projectiles.Find((int)unit.projectile);
        speed = unit.speed / 10.8f;
        (health, shield) = (strength.HitPoint, strength.ShieldHitPoint);
        attackWait = (unit.loadTime + unit.dealDamageTime) / 1000f;
        spawnWait = unit.spawnStartTime / 1000f;
    }

    public bool IsFlying => ObjectKinds.Of(unit.type).flies;
    public bool IsBuilding => ObjectKinds.IsBuilding(unit.type);
    public bool IsSpirit => unit.type is UnitType.IceSpirit or UnitType.FireSpirits;

    /// <summary>Whom a hit strikes around its target, if it strikes more than one.</summary>
    public float SplashRadius => strength.AreaDamage == 0 ? 0 : Math.Max(unit.areaDamageRadius, shot?.radius ?? 0);

    public float HitTime => Math.Max(unit.hitSpeed, unit.loadTime) / 1000f;

    /// <summary>What its next hit takes; a beam burns hotter with time.</summary>
    public int HitDamage =>
        strength.AreaDamage > 0 ? strength.AreaDamage :
        strength.DamageMax == 0 || burning < strength.VariableDamageTime1 / 1000f ? strength.Damage :
        burning < (strength.VariableDamageTime1 + strength.VariableDamageTime2) / 1000f ? strength.DamageMid : strength.DamageMax;

    /// <summary>A shield swallows the blow that breaks it, however hard it was.</summary>
    public void Suffer(float damage)
    {
        if (shield > 0) shield -= damage;
        else health -= damage;
    }

    public bool CanAttack(Fighter other) =>
        (other.IsFlying ? unit.attackAir : unit.attackGround) && (other.IsBuilding || !unit.targetOnlyBuilding) && unit.hitSpeed > 0;

    public bool Reaches(Fighter other) =>
        Vector2.Distance(place, other.place) - unit.collisionRadius - other.unit.collisionRadius is var gap
        && gap <= Math.Max(unit.range, 0.2f) && gap + unit.collisionRadius + other.unit.collisionRadius >= unit.minAttackRange;
}
