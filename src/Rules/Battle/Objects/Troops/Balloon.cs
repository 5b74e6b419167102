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

/// <summary>Has a bomb on his back, which burns down over his body.</summary>
public sealed class GiantSkeleton : BaseUnit
{
    public override void ObjectDieEvent(bool isForce) => DropBomb();

    public override UnitAnimationType GetAnimAnimation() => objectState switch
    {
        ObjectState.Attack or ObjectState.FinishAttack => UnitAnimationType.Attack,
        ObjectState.Die => UnitAnimationType.Explosion,
        _ => base.GetAnimAnimation(),
    };

    /// <summary>He lies there until it bursts.</summary>
    protected override void Return(ObjectView view)
    {
        if (!isDie)
        {
            base.Return(view);
            return;
        }
        view.HideBar(UnitStatusBar.LevelHealth);
        view.PlayAnimation(objectDirection, UnitAnimationType.Explosion, objectSpeedModifier);
        view.PlayExplosionAnim();
        battle.Views.Despawn(view, bombDeployTime);
    }
}
