using System.Numerics;

namespace Wadi.Rules;

/// <summary>A box whose sides lie along the axes.</summary>
public struct AAB2
{
    public Vector2 min, max, extents, size, center;

    public AAB2(Vector2 center, Vector2 size)
    {
        this.size = size;
        extents = size / 2;
        UpdatePosition(center);
    }

    public void UpdatePosition(Vector2 center)
    {
        this.center = center;
        min = center - extents;
        max = center + extents;
    }
}

/// <summary>A circle that can be squeezed: it grows back to <see cref="oldRadius"/>.</summary>
public struct Circle2(Vector2 center, float radius, float oldRadius)
{
    public Vector2 center = center;
    public float radius = radius;
    public float oldRadius = oldRadius;
}

/// <summary>The side of a box that a point inside prefers to leave by.</summary>
public enum AAB2Side { Top, Left, Right, Bottom, None }

/// <summary>
/// How two bodies touch: the normal points from the first to the second, and they overlap by the penetration along it.
/// </summary>
public struct Manifold
{
    public float penetration;
    public Vector2 normal;
}
