namespace Wadi.Studio;

/// <summary>All places where battles are fought, each ground in a file of its own.</summary>
internal static class Arenas
{
    public static IReadOnlyList<Arena> All { get; } = [new SoukArena()];

    public static IEnumerable<Group> Groups { get; } =
    [
        .. All.Select(arena => new Group("arenas/" + arena.Ground, Arena.Sharp * Tiles.WorldToInterface, [new(arena.Ground, () => arena.Draw())]) { IsOpaque = true }),
    ];
}
