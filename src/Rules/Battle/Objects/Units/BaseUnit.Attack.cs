using System.Numerics;

namespace Wadi.Rules;

/// <summary>Swinging at a target: the hit, then the rest of the swing, then the next one.</summary>
public partial class BaseUnit
{
    public override void AttackTarget()
    {
        if (!isDamageDeal)
        {
            if (target == null || !target.CanBeAttacked(null)) FindTarget();
            else if (IsDue(frameToDealDamage, dealDamageFrame))
            {
                ResetLastAttackFrame();
                DealDamageToTarget();
            }
        }
        else if (IsDue(frameToAttack, attackFrame)) FinishAttackTarget(true);
    }

    /// <summary>The hit: on the target, or on all around it. Until shots fly, those who shoot hit at once too.</summary>
    public virtual void DealDamageToTarget()
    {
        isDamageDeal = true;
        FightManager fight = battle.Fight;
        if (IsAOEAttack())
        {
            float radius = ProjectileReference.Get(unitReference.projectile)?.radius ?? unitReference.areaDamageRadius;
            fight.DealAoEDamageTo(
                target!.currentPosition, objectTeam, objectData.areaDamage, objectData.crownTowerDamage, radius,
                unitReference.attackGround, unitReference.attackAir, objectTestName);
        }
        else fight.DealDamageTo(target!, objectData.damage, objectData.crownTowerDamage, false, objectTestName);
        SetState(ObjectState.DealDamage);
    }

    public override void FinishAttackTarget(bool isOldAttack)
    {
        isDamageDeal = false;
        SetState(ObjectState.FinishAttack);
        if (target != null && target.CanBeAttacked(null))
        {
            if (!TargetIsNotInRange())
            {
                StartAttackTarget(isOldAttack);
                return;
            }
            shouldHandleTargetAgain = true;
        }
        FindTarget();
    }

    /// <summary>Up to two nodes ahead of who is running.</summary>
    public override Vector2 GetAttackPosition()
    {
        int left = movePath.Count - 1 - currentNodeIndex;
        return objectState == ObjectState.Run && left > 0
            ? battle.Map.TileToWorld(movePath[currentNodeIndex + Math.Min(2, left)])
            : currentPosition;
    }
}
