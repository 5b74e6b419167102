namespace Wadi.Studio;

/// <summary>
/// Something to be seen of a building: still, moving, or turned to the nine drawn directions, which then are its frames. Time
/// goes from 0 to 1.
/// </summary>
internal sealed record Look(string Name, Action<Sculpture, float> Build, int Frames = 1)
{
    private static readonly string[] Directions =
        ["Top", "TopLeftAbove", "TopLeftCenter", "TopLeftBelow", "Left", "BottomLeftAbove", "BottomLeftCenter", "BottomLeftBelow", "Bottom"];

    public Look(string name, Action<Sculpture> build) : this(name, (clay, _) => build(clay)) { }

    public float Rate { get; init; } = 8;
    public string Wrap { get; init; } = "loop";

    /// <summary>The frame in which its blow lands or its shot flies.</summary>
    public int? Hit { get; init; }

    /// <summary>What lies deeper is in the ground and cannot be seen.</summary>
    public float? Ground { get; init; }

    /// <summary>Further clips that show the same.</summary>
    public IReadOnlyList<string> Also { get; init; } = [];

    /// <summary>A clip with the same frames backwards.</summary>
    public string? Reversed { get; init; }

    /// <summary>Something that turns on its point, its frames the nine directions from the back over the left to the front.</summary>
    public static Look Turned(string name, Action<Sculpture> build, (float X, float Y, float Z) at = default) => new(name, (clay, time) =>
    {
        using var _ = clay.At(at.X, at.Y, at.Z, turn: Figure.Turn(1 + (int)MathF.Round(8 * time), 9));
        build(clay);
    }, 9)
    { Wrap = "once" };

    /// <summary>A clip for each drawn direction, called like "Turret_Attack_Left".</summary>
    public static IEnumerable<Look> InAllDirections(string name, string action, int frames, Action<Sculpture, float> build, (float X, float Y, float Z) at = default,
        string wrap = "once") => Directions.Select((direction, i) => new Look($"{name}_{action}_{direction}", (clay, time) =>
        {
            using var _ = clay.At(at.X, at.Y, at.Z, turn: Figure.Turn(1 + i, 9));
            build(clay, time);
        }, frames)
        { Wrap = wrap });
}

/// <summary>What is built on the field. Its looks lie over each other in their order and stand on the same point, the middle of its ground.</summary>
internal abstract class Building
{
    public string Name => GetType().Name;

    /// <summary>How many interface units high one of its own measures is drawn.</summary>
    public float Size { get; protected init; } = 43;

    public abstract IEnumerable<Look> Looks { get; }
}
