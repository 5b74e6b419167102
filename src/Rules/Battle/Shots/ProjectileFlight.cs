using System.Numerics;

namespace Wadi.Rules;

/// <summary>How a shot is seen to fly, for whoever draws it. Nothing that is drawn changes where and when it lands.</summary>
/// <param name="velocity">At the start, in world units a second.</param>
/// <param name="timeToReachTarget">Seconds from the start to the hit.</param>
/// <param name="elapsed">
/// Seconds that it has been in the air: more than 0 after the battle has been in the past. Such a shot has been heard.
/// </param>
/// <param name="isMainProjectile">The one of a volley that is heard and that shows the hit.</param>
public readonly record struct ProjectileFlight(
    ProjectileProperties properties, Vector2 velocity, float timeToReachTarget, float elapsed, bool isMainProjectile)
{
    /// <summary>Pulls down the screen, so it is less than 0 for what is lobbed.</summary>
    public float gravity => -properties.reference.gravity;
}
