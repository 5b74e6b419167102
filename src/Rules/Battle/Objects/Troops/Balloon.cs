using System.Numerics;

namespace Wadi.Rules;

/// <summary>Lets its bombs fall on whoever is right below it. The last one falls when it is shot down.</summary>
public sealed class Balloon : FlyUnit
{
    public override bool IsTargetInRange(Vector2 targetPosition, float targetCollisionRadius) => cachedEnemyTile == currentStandingTile;

    /// <summary>It goes for the middle of a building, not for its edge.</summary>
    protected override Node GetFlightGoal(BaseObject enemy) => enemy.GetObjectStandingTile();

    public override void ObjectDieEvent(bool isForce) => DropBomb();
}
