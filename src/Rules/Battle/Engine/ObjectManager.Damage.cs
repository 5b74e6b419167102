using System.Numerics;

namespace Wadi.Rules;

/// <summary>Damage falls at one moment of the step and in the order in which it was dealt, whoever moved first.</summary>
public sealed partial class ObjectManager
{
    private readonly List<DealDamageData> _damage = [];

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

    /// <summary>Deals everything, also what the dying deal in turn.</summary>
    private void DealDamage()
    {
        for (int i = 0; i < _damage.Count; i++)
        {
            DealDamageData hit = _damage[i];
            if (hit.isAOE) AreaDamage(hit);
            else SingleDamage(hit);
        }
        _damage.Clear();
    }

    private void SingleDamage(in DealDamageData hit)
    {
        BaseObject? target = GetObjectByIndex(hit.targetIndex, hit.targetTeam == ObjectTeam.PlayerTeam);
        if (target is { isDie: false } && target.CanReceiveDamage())
            target.ReceiveDamage(hit.damage, hit.crownTowerDamage, !hit.isRangeAttack, hit.attackerName, false);
    }

    private void AreaDamage(in DealDamageData hit)
    {
        ObjectTeam victims = hit.attackerTeam.Enemy();
        List<BaseUnit> units = UnitsOf(victims);
        for (int i = units.Count - 1; i >= 0; i--)
            if (units[i].IsFlyUnit() ? hit.attackAir : hit.attackGround) HitInArea(units[i], hit);
        if (!hit.attackGround) return;
        List<BaseBuilding> buildings = BuildingsOf(victims);
        for (int i = buildings.Count - 1; i >= 0; i--) HitInArea(buildings[i], hit);
    }

    private void HitInArea(BaseObject victim, in DealDamageData hit)
    {
        if (IsBattleEnd || victim.isDie || !victim.CanReceiveDamage() || !IsInArea(victim, hit.position, hit.effectRadius)) return;
        victim.ReceiveDamage(hit.damage, hit.crownTowerDamage, true, hit.attackerName, false);
    }
}
