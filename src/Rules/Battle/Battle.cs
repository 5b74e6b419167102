namespace Wadi.Rules;

/// <summary>
/// One battle: it owns the managers of its world and the values that belong to it alone. A client has one, a server
/// many, each on a thread of its own.
/// </summary>
public sealed class Battle
{
    [ThreadStatic] private static Battle? _current;

    /// <summary>Makes the new battle the current one of this thread.</summary>
    /// <param name="ground">The tile map; the game's own unless given.</param>
    public Battle(GameMap? ground = null)
    {
        _current = this;
        Map = new(ground ?? GameMap.Standard);
    }

    /// <summary>The battle of this thread.</summary>
    public static Battle Current => _current ?? throw new InvalidOperationException("No battle runs on this thread.");

    /// <summary>The step that runs or ran last, counted from the start; one step is 0.025 s.</summary>
    public int frameNumber;

    public MapManager Map { get; }

    /// <summary>Makes this the current battle of the thread that calls.</summary>
    public void Enter() => _current = this;
}
