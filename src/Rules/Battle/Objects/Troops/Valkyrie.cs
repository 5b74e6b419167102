namespace Wadi.Rules;

/// <summary>Whirls round and strikes everybody about her.</summary>
public sealed class Valkyrie : BaseUnit
{
    public override void DealDamageToTarget()
    {
        isDamageDeal = true;
        SetState(ObjectState.DealDamage);
        prefab.ShowPart(ViewPart.Whirl, true);
        HitAllAround(currentPosition, objectData.areaDamage, objectData.crownTowerDamage);
    }

    public override void FinishAttackTarget(bool isOldAttack)
    {
        AttackEndEvent();
        base.FinishAttackTarget(isOldAttack);
    }

    public override void AttackEndEvent() => prefab.ShowPart(ViewPart.Whirl, false);
}
