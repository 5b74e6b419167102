using System.Numerics;

namespace Wadi.Rules;

/// <summary>The flight of what is thrown. Gravity pulls down the screen and is given as a negative number.</summary>
public static class ProjectileHelper
{
    public static Vector3 ComputePositionAtTimeAhead(Vector3 currentPosition, Vector3 velocity, float gravity_negative, float timeAhead) =>
        currentPosition + velocity * timeAhead + new Vector3(0, 0.5f * gravity_negative * timeAhead * timeAhead, 0);

    /// <summary>The velocity at which to throw, so that it comes down on the target after so many seconds.</summary>
    public static Vector3 ComputeVelocityToHitTargetAtTime(
        Vector3 startPosition, Vector3 targetPosition, float gravity_negative, float timeToTargetPosition)
    {
        if (timeToTargetPosition <= 0) Log.Error("ComputeStartVelocity called with invalid timeToTargetPosition");
        // What has no time to fly is there in a step.
        float time = Math.Max(timeToTargetPosition, Battle.fixedBattleUpdateTime);
        return (targetPosition - startPosition) / time - new Vector3(0, 0.5f * gravity_negative * time, 0);
    }

    /// <summary>Moves on by a moment.</summary>
    public static void UpdateProjectile(ref Vector3 currentPosition, ref Vector3 currentVelocity, float gravity_negative, float deltaTime)
    {
        currentPosition += currentVelocity * deltaTime;
        currentVelocity.Y += gravity_negative * deltaTime;
    }
}
