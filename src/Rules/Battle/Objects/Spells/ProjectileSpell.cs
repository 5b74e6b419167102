namespace Wadi.Rules;

/// <summary>What the king throws: it does its work where it lands, and the spell ends with it.</summary>
public sealed class ProjectileSpell : BaseSpell
{
    protected override void Cast() => battle.Projectiles.Shoot(ProjectileProperties.At(dropPoint, this, projectileReference!));
}
