namespace Wadi.Rules;

/// <summary>What a battle object is doing.</summary>
public enum ObjectState
{
    Release,
    Deploy,
    FinishDeploy,
    Idle,
    Run,
    FoundTarget,
    Attack,
    StartAttack,
    DealDamage,
    FinishAttack,
    Freeze,
    Jump,
    Finish,
    Die,
    Hiding,
    Showing,
    Charge,
    Finish_Finding,
    Wait_To_Attack,
    FinishCharge,
    SelfDie,
    Swimming,
    Pushing,
    Invalid,
}
