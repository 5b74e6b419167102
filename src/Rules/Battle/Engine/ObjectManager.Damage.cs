using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// Part of the object manager that collects the damage of a step. All damage is dealt together after every object has been updated,
/// so the order of the updates does not affect the result.
/// </summary>
public sealed partial class ObjectManager
{
    private readonly DamageQueue _damage = new(battle);

    public void ScheduleSingleDamage(BaseObject target, int damage, int crownTowerDamage, bool isRangeAttack, string attackerName)
    {
        _damage.Add(new()
        {
            targetIndex = target.objectIndex,
            targetTeam = target.objectTeam,
            damage = damage,
            crownTowerDamage = crownTowerDamage,
            isRangeAttack = isRangeAttack,
            attackerName = attackerName,
        });
    }

    public void SchedulAOEDamage(
        Vector2 position, ObjectTeam attackerTeam, int damage, int crownTowerDamage, float effectRadius,
        bool attackGround, bool attackAir, string attackerName)
    {
        _damage.Add(new()
        {
            isAOE = true,
            position = position,
            attackerTeam = attackerTeam,
            damage = damage,
            crownTowerDamage = crownTowerDamage,
            effectRadius = effectRadius,
            attackGround = attackGround,
            attackAir = attackAir,
            attackerName = attackerName,
        });
    }
}
