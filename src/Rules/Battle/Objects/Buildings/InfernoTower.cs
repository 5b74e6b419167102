namespace Wadi.Rules;

/// <summary>Burns one enemy after the other with its beam.</summary>
public sealed class InfernoTower : AttackBuilding
{
    private readonly InfernoBeam _beam;

    public InfernoTower() => _beam = new(this);

    public override void AttackEndEvent() => _beam.AttackEndEvent();

    public override void DoUpdate()
    {
        if (!_beam.isReTargetTime)
        {
            base.DoUpdate();
            if (!isDie) _beam.GrowHotter();
        }
        // Who is frozen looks round when he has thawed.
        else if (_beam.EndReTarget() && objectState != ObjectState.Freeze) FindTarget();
    }

    public override void StartAttackTarget(bool isFinishAttack)
    {
        if (_beam.isReTargetTime) return;
        base.StartAttackTarget(isFinishAttack);
        _beam.AttackStartEvent();
    }

    public override void AttackTarget()
    {
        if (isDamageDeal || IsTargetWithinReach()) base.AttackTarget();
        else Lose();
    }

    public override void FinishAttackTarget(bool isOldAttack)
    {
        isDamageDeal = false;
        SetState(ObjectState.FinishAttack);
        if (IsTargetWithinReach()) StartAttackTarget(isOldAttack);
        else Lose();
    }

    protected override int GetDamage() => _beam.damage;

    public override void RestoreAction()
    {
        base.RestoreAction();
        _beam.RestoreAction();
    }

    private void Lose()
    {
        _beam.ReTarget();
        SetState(ObjectState.Idle);
    }

    protected override void VisitSlots(Slots slots)
    {
        base.VisitSlots(slots);
        _beam.VisitSlots(slots, 66);
    }
}
