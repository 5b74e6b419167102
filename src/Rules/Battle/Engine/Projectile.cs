namespace Wadi.Rules;

/// <summary>A shot in the air.</summary>
public abstract class Projectile
{
    /// <summary>The step in which it lands.</summary>
    public int frameToHit;

    public abstract void Land();
}
