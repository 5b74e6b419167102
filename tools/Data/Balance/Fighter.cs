using Wadi.Rules;

namespace Wadi.Data;

/// <summary>What a troop or building can do at the strength of a common card's first level. Lengths are big tiles, times seconds.</summary>
internal readonly struct Fighter(BaseUnitReference unit, Strength strength, GameData data)
{
    private readonly ProjectileReference? _shot = data.Projectiles.Find((int)unit.projectile);

    public BaseUnitReference Unit => unit;
    public Strength Strength => strength;
    public float Health => strength.HitPoint + strength.ShieldHitPoint;
    public bool IsFlying => ObjectKinds.Of(unit.type).flies;
    public bool IsBuilding => ObjectKinds.IsBuilding(unit.type);
    public bool IsSpirit => unit.type is UnitType.IceSpirit or UnitType.FireSpirits;

    /// <summary>Whom a hit strikes around its target, if it strikes more than one.</summary>
    public float SplashRadius => strength.AreaDamage == 0 ? 0 : Math.Max(unit.areaDamageRadius, _shot?.radius ?? 0);

    public float HitTime => Math.Max(unit.hitSpeed, unit.loadTime) / 1000f;
}
