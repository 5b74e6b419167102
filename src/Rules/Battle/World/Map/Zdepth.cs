namespace Wadi.Rules;

/// <summary>How near to the eye the battle's things are drawn: the lower, the nearer.</summary>
public static class Zdepth
{
    public const float ground = -10;
    public const int groundSpriteDepth = -10;
    public const float groundObjects = -20;
    public const int groundObjectsSpriteDepth = 0;
    public const float flyObjects = -30;
    public const int flyObjectsSpriteDepth = 10;
    public const float explosionEffects = -50;
    public const float projectiles = -60;

    /// <summary>The distance of the lowest tile centres from the middle, and between the lowest and the highest.</summary>
    public const float bottomMapY = 151.2f;
    public const float maxY = 302.4f;

    /// <summary>Where somebody stands who is that high on the field: the higher, the farther from the eye.</summary>
    public static float At(float y) => 10 * ((y + bottomMapY) / maxY) + groundObjects;
}
