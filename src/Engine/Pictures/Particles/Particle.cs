using System.Numerics;

namespace Wadi.Engine;

/// <summary>One of many: where it is, how it moves and how far its life has gone.</summary>
internal struct Particle
{
    public Vector2 Position, Velocity;
    public float Age, Life, Size, Angle, Spin;

    /// <summary>0 to 1, its own for life: decides which sprite it shows and whether an attractor gets hold of it.</summary>
    public float Lot;
}

/// <summary>
/// A stretch of free flight under gravity and drag, worked out exactly, so that many short frames lead to the same
/// place as a few long ones.
/// </summary>
internal readonly struct Flight
{
    private readonly float _kept, _way;
    private readonly Vector2 _gained, _fallen;

    public Flight(float seconds, Vector2 gravity, float drag)
    {
        // Thin air leaves small differences of large numbers, hence the doubles.
        double kept = Math.Exp(-(double)drag * seconds);
        double way = drag < 0.001f ? seconds : (1 - kept) / drag;
        double fallen = drag < 0.001f ? (double)seconds * seconds / 2 : (seconds - way) / drag;
        (_kept, _way) = ((float)kept, (float)way);
        (_gained, _fallen) = (gravity * (float)way, gravity * (float)fallen);
    }

    public void Move(ref Particle p)
    {
        p.Position += p.Velocity * _way + _fallen;
        p.Velocity = p.Velocity * _kept + _gained;
    }
}

/// <summary>Pulls a share of a system's particles to a point, faster and faster. Strength and share can change while they fly.</summary>
public sealed class Attractor
{
    // How quickly a particle gives up flying past the target.
    private const float Steering = 8;

    /// <summary>In the world.</summary>
    public Vector3 Target { get; set; }

    /// <summary>By how many world units a second the particles grow faster each second.</summary>
    public float Strength { get; set; }

    /// <summary>0 to 1; the larger share always contains the smaller.</summary>
    public float Share { get; set; }

    internal static void Move(ref Particle p, Vector2 target, float strength, float seconds)
    {
        Vector2 way = target - p.Position;
        float distance = way.Length();
        if (distance < 0.0001f) return;
        Vector2 there = way / distance;
        float speed = Vector2.Dot(p.Velocity, there), faster = speed + strength * seconds, travel = (speed + faster) / 2 * seconds;
        Vector2 aside = (p.Velocity - there * speed) * MathF.Exp(-Steering * seconds);
        (p.Position, p.Velocity) = travel >= distance
            ? (target, default)
            : (p.Position + there * travel + aside * seconds, there * faster + aside);
    }
}
