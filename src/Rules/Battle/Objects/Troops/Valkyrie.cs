namespace Wadi.Rules;

/// <summary>Whirls round and strikes everybody about her.</summary>
public sealed class Valkyrie : BaseUnit
{
    public override void DealDamageToTarget()
    {
        isDamageDeal = true;
        SetState(ObjectState.DealDamage);
        HitAllAround(currentPosition, objectData.areaDamage, objectData.crownTowerDamage);
    }

    public override void SetState(ObjectState action)
    {
        base.SetState(action);
        ShowWhirl();
    }

    public override void RestoreAction()
    {
        base.RestoreAction();
        ShowWhirl();
    }

    /// <summary>Until the blow is over, or something breaks it off.</summary>
    private void ShowWhirl() => prefab.ShowPart(ViewPart.Whirl, objectState == ObjectState.DealDamage);
}
