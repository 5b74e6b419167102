using System.Numerics;

namespace Wadi.Rules;

public partial class BaseShape
{
    private const float SeeAheadScale = 1.2f;

    /// <summary>The share of a push that is lost in each step.</summary>
    private const float ExplosionFriction = 0.15f;

    /// <summary>The longest way that one push moves a body in a step.</summary>
    private const float MaxPushForceLength = 1.5f;

    /// <summary>The squared length at which a push ends.</summary>
    private const float MinPushForceToEnd = 2.5f;

    /// <summary>How fast a squeezed circle shrinks, units a second.</summary>
    private const float AutoScaleSpeed = 5;

    private float _halfSpeed;
    private float _maxSeeAhead;

    /// <summary>Where the shape wants to walk; zero means standing.</summary>
    public Vector2 moveDirection;

    /// <summary>The velocity of the last step.</summary>
    public Vector2 velocity;

    // Both come from the collisions of one step and act in the next.
    public Vector2 impulseVelocity;
    public Vector2 steering;

    /// <summary>The shape that this one last steered round.</summary>
    public BaseShape? aheadObject;

    public Vector2 explosionForce;
    public Vector2 pushForce;

    /// <summary>The burrowing miner that pushed this body last: it pushes only once in a row.</summary>
    public int minerCollidingIndex = -1;

    /// <summary>Slowing and hastening spells change it.</summary>
    public float objectSpeedModifier = 1;

    /// <summary>The point ahead at which the shape looks for obstacles.</summary>
    public Vector2 AHead => moveDirection * _maxSeeAhead + currentPosition;

    public bool IsMoving() => !Mathi.IsVectorZero(moveDirection);

    /// <summary>Moves the body by what acts on it. Every body does it once in each step, before any collision is looked for.</summary>
    public void OnUpdate()
    {
        AddForceToMove();
        currentPosition += velocity * Battle.fixedBattleUpdateTime;
        if (canPushBack && !Mathi.IsVectorZero(explosionForce)) FollowPush(ref explosionForce);
        if (!Mathi.IsVectorZero(pushForce)) FollowPush(ref pushForce);
        // Pushes that cancel out, or one from right under the body, move it nowhere and are over at once.
        if (objectState == ObjectState.Pushing && Mathi.IsVectorZero(explosionForce) && Mathi.IsVectorZero(pushForce)) OnPushEnded();
        ApplyPosition();
        if (shapeType == ShapeType.Circle) CheckForAutoScaleRadius();
        impulseVelocity = steering = Vector2.Zero;
    }

    /// <summary>Finds the velocity of this step.</summary>
    public virtual void AddForceToMove()
    {
        bool isStanding = !IsMoving(), isPushed = !Mathi.IsVectorZero(impulseVelocity);
        if (isStanding) velocity = impulseVelocity;
        else if (HavingAvoidanceForce())
        {
            if (!Mathi.IsVectorZero(steering)) velocity = (steering + moveDirection) * speed;
            else velocity = (isPushed ? velocity + impulseVelocity : moveDirection * speed) + moveDirection * _halfSpeed;
        }
        else
        {
            velocity = isPushed
                ? velocity - Mathi.Normalized(velocity) * Mathi.Magnitude(impulseVelocity)
                : moveDirection * speed;
            velocity += moveDirection * _halfSpeed;
        }
        velocity = Mathi.ClampMagnitude(velocity, speed) * objectSpeedModifier;
    }

    /// <summary>Whether the body touches the shape that it is steering round.</summary>
    public bool HavingAvoidanceForce()
    {
        if (aheadObject == null || collidingCircle.Count == 0 && collidingRoundedAAB2.Count == 0 || aheadObject.IsDie()) return false;
        var ahead = new SimpleBaseShape(aheadObject);
        return collidingCircle.Has(ahead) || collidingRoundedAAB2.Has(ahead);
    }

    /// <summary>A circle between two buildings, or one and a wall, grows thinner until it gets through, then slowly back to its size.</summary>
    public virtual void CheckForAutoScaleRadius()
    {
        if (collidingRoundedAAB2.Count >= 2 || collidingRoundedAAB2.Count == 1 && IsCollidingWithWall()) Squeeze();
        else if (circle.radius < circle.oldRadius) ScaleCircleRadius(AutoScaleSpeed * Battle.fixedBattleUpdateTime * 0.2f);
    }

    protected void Squeeze() => ScaleCircleRadius(-(AutoScaleSpeed * Battle.fixedBattleUpdateTime));

    /// <summary>Called when a push has faded.</summary>
    public virtual void OnPushEnded() => SetState(ObjectState.Run);

    public void AddExplosionForce(Vector2 direction, float value)
    {
        explosionForce += direction * value;
        moveDirection = Vector2.Zero;
        StartPushing();
    }

    public void AddPushForce(Vector2 direction, float value)
    {
        pushForce += direction * value;
        moveDirection = Vector2.Zero;
        StartPushing();
    }

    /// <summary>The push of a burrowing miner, which does not stop the body's own walking.</summary>
    public void AddPushForce(Vector2 direction, float value, int minerCollidingIndex)
    {
        if (this.minerCollidingIndex == minerCollidingIndex) return;
        pushForce += direction * value;
        StartPushing();
        this.minerCollidingIndex = minerCollidingIndex;
    }

    private void StartPushing()
    {
        if (objectState is not (ObjectState.Deploy or ObjectState.Freeze or ObjectState.Swimming)) SetState(ObjectState.Pushing);
    }

    private void FollowPush(ref Vector2 force)
    {
        currentPosition += Mathi.ClampMagnitude(force * Battle.fixedBattleUpdateTime, MaxPushForceLength);
        force -= ExplosionFriction * force;
        float left = Mathi.SqrMagnitude(force);
        if (left <= MinPushForceToEnd && objectState == ObjectState.Pushing) OnPushEnded();
        else if (left <= 0.1f) force = Vector2.Zero;
    }
}
