using System.Numerics;

namespace Wadi.Engine;

/// <summary>A number that differs from particle to particle: written as <c>3</c> or as <c>(2, 5)</c>.</summary>
public readonly record struct MinMax(float Min, float Max)
{
    public static implicit operator MinMax(float both) => new(both, both);
    public static implicit operator MinMax((float Min, float Max) range) => new(range.Min, range.Max);
    public float At(float share) => Min + (Max - Min) * share;
}

/// <summary>Where particles begin: all over a circle or box, or only near its edge.</summary>
/// <param name="Hollow">Share of it, from the middle, that stays empty.</param>
public readonly record struct StartArea(Vector2 Size, bool IsRound, float Hollow = 0)
{
    public static StartArea Circle(float radius, float hollow = 0) => new(new(2 * radius), true, hollow);
    public static StartArea Box(float width, float height) => new(new(width, height), false);
}

/// <summary>How a particle uses its kind's sprites: one for good, all of them once in its life, or round and round.</summary>
public enum SpriteUse { One, OverLife, Loop }

/// <summary>
/// What particles of one kind look like and how they move, shared by all systems of that kind. Lengths are in the
/// object's own units, angles in degrees with 90 pointing up.
/// </summary>
public sealed class ParticleKind
{
    private const int Steps = 64;
    private (float Size, Rgba Color)[]? _looks;

    public required IReadOnlyList<string> Sprites { get; init; }
    public SpriteUse SpriteUse { get; init; }
    public float SpritesPerSecond { get; init; } = 12;

    /// <summary>Seconds that a particle lives.</summary>
    public MinMax Life { get; init; } = 1;

    /// <summary>New particles a second.</summary>
    public float Rate { get; init; }

    /// <summary>Many at once, so many seconds after the start.</summary>
    public IReadOnlyList<(float Time, int Count)> Bursts { get; init; } = [];

    /// <summary>Seconds for which it lets particles out; then it stops or, if it loops, begins anew.</summary>
    public float Duration { get; init; } = 1;
    public bool Loops { get; init; }

    /// <summary>Seconds before anything happens.</summary>
    public float Delay { get; init; }

    public StartArea Area { get; init; }
    public MinMax Speed { get; init; }
    public float Direction { get; init; } = 90;

    /// <summary>Width of the fan round the direction; 360 goes everywhere.</summary>
    public float Spread { get; init; }

    /// <summary>Flies away from the middle of the start area, whatever the direction says.</summary>
    public bool FliesOutward { get; init; }

    /// <summary>Always as the world has it, however the object is turned.</summary>
    public Vector2 Gravity { get; init; }

    /// <summary>Share of its speed, roughly, that it loses in a second: the air is thin at 0.5 and thick at 5.</summary>
    public float Drag { get; init; }

    /// <summary>Length of the picture's longer side.</summary>
    public MinMax Size { get; init; } = 10;

    /// <summary>Factor of the size over the particle's life, which counts as 1 here.</summary>
    public Curve? SizeOverLife { get; init; }
    public Gradient? ColorOverLife { get; init; }

    /// <summary>Angle at the start.</summary>
    public MinMax Angle { get; init; }

    /// <summary>Degrees a second.</summary>
    public MinMax Spin { get; init; }

    /// <summary>Its upper side always points where it flies.</summary>
    public bool FacesFlight { get; init; }

    /// <summary>Adds light instead of covering.</summary>
    public bool IsLight { get; init; }

    /// <summary>Particles stay where they are in the world when the object moves on.</summary>
    public bool StaysBehind { get; init; }

    /// <summary>No more than so many at a time.</summary>
    public int Limit { get; init; } = 1000;

    /// <summary>From the start until the last particle is gone. One that loops never ends.</summary>
    public float TotalTime => Loops ? float.PositiveInfinity : Delay + Duration + Life.Max;

    /// <summary>Size factor and colour at equal steps of a life: reading them is far quicker than asking the curves.</summary>
    internal ReadOnlySpan<(float Size, Rgba Color)> Looks => _looks ??= MakeLooks();

    private (float, Rgba)[] MakeLooks()
    {
        var looks = new (float, Rgba)[Steps + 1];
        for (int i = 0; i <= Steps; i++)
            looks[i] = (SizeOverLife?.At((float)i / Steps) ?? 1, ColorOverLife?.At((float)i / Steps) ?? Rgba.White);
        return looks;
    }
}
