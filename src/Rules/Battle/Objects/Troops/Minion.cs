namespace Wadi.Rules;

/// <summary>Flies up to its enemies and screeches at them, at the beginning of the blow and when it lands.</summary>
public sealed class Minion : FlyUnit
{
    public override void DealDamageToTarget()
    {
        isDamageDeal = true;
        battle.Fight.DealDamageTo(target!, objectData.damage, objectData.crownTowerDamage, false, objectTestName);
        SetState(ObjectState.DealDamage);
        TriggerEffectEvent();
    }
}
