namespace Wadi.Rules;

/// <summary>A shot in the air.</summary>
/// <param name="hitTime">Seconds that it flies.</param>
/// <param name="frameToHit">The step in which it lands.</param>
public readonly record struct Projectile(ProjectileProperties properties, float hitTime, int frameToHit)
{
    /// <summary>Adds what decides the next steps.</summary>
    internal void AddTo(ref StateHash hash)
    {
        hash.Add(frameToHit);
        hash.Add((int)properties.shotObjectType);
        hash.Add(properties.shotObjectData.level);
        hash.Add(properties.shotObjectIndex);
        hash.Add(properties.attackerTeam);
        hash.Add(properties.targetObjectIndex);
        hash.Add(properties.targetPos);
    }
}
