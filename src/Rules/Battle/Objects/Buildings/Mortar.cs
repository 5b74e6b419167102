using System.Numerics;

namespace Wadi.Rules;

/// <summary>Lobs its shots so high that it can't hit who stands near, and aims at where its target is going.</summary>
public sealed class Mortar : AttackBuilding
{
    /// <summary>Both ends of its range belong to it.</summary>
    public override bool IsTargetInRange(Vector2 targetPosition, float targetCollisionRadius)
    {
        float distance = battle.Map.GetDistanceNodeToNode(currentPosition, targetPosition);
        return distance >= unitReference.minAttackRange
            && distance <= unitReference.range + unitReference.collisionRadius + targetCollisionRadius;
    }

    protected override Vector2 GetAim(BaseObject enemy) => enemy.GetAttackPosition();
}
