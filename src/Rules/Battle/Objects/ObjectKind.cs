namespace Wadi.Rules;

/// <summary>What is special about one kind of object. Its statistics stand in the tables, its doings in its class.</summary>
public sealed record ObjectKind
{
    private readonly Func<BaseObject> _make;

    private ObjectKind(Func<BaseObject> make) => _make = make;

    public bool flies { get; private init; }
    public bool shoots { get; private init; }

    /// <summary>Left behind by the dead: nothing can be done to it, and it blocks no ground.</summary>
    public bool isBomb { get; private init; }

    /// <summary>How many of the kind that the tables name rise from it when it dies.</summary>
    public int deathSpawnNumber { get; init; }

    /// <summary>How many more it brings to the field in its life at most.</summary>
    public int lifeSpawnNumber { get; init; }

    /// <summary>The side of the ground that a building takes up, in small tiles.</summary>
    public int size { get; init; } = 4;

    /// <summary>Comes to the field with a flourish.</summary>
    public bool isLegend { get; init; }

    /// <summary>Kinds are played by classes, and it is they who fly and shoot.</summary>
    public static ObjectKind By<T>(Func<T> make) where T : BaseObject => new(make)
    {
        flies = typeof(T).IsAssignableTo(typeof(FlyUnit)),
        shoots = typeof(T).IsAssignableTo(typeof(RangeUnit)) || typeof(T).IsAssignableTo(typeof(AttackBuilding)),
        isBomb = typeof(T) == typeof(DeathBomb),
    };

    public static ObjectKind By<T>() where T : BaseObject, new() => By(static () => new T());

    internal BaseObject Make() => _make();
}
