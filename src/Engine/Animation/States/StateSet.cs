using System.Collections;

namespace Wadi.Engine;

/// <summary>
/// The small animations of one kind of object, shared by all of that kind. They are written down as they read:
/// <code>
/// static readonly StateSet Chest = new()
/// {
///     new State("FlyIn", 0.8f)
///     {
///         Tracks = { Track.Y("", (0, 900), (0.4f, 0)), Track.Alpha("Shadow", (0.2f, 0), (0.4f, 1)) },
///         Calls = { { 0.4f, "Land" } },
///         Exits = { new("Idle") { AtEnd = true } },
///     },
///     new State("Idle"),
/// };
/// </code>
/// </summary>
public sealed class StateSet : IEnumerable<State>
{
    private readonly Dictionary<string, State> _byName = new(StringComparer.Ordinal);

    /// <summary>Ways out of whatever state it is in, tried before the state's own.</summary>
    public List<Exit> Exits { get; } = [];

    public void Add(State state) => _byName.Add(state.Name, state);
    public State? Find(string name) => _byName.GetValueOrDefault(name);

    public IEnumerator<State> GetEnumerator() => _byName.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>What moves while an object is in this state, for how long, and where it goes from there.</summary>
public sealed class State(string name, float duration = 0)
{
    public string Name { get; } = name;
    public float Duration { get; } = duration;

    /// <summary>Begins anew at its end; one that does not stays as it ended.</summary>
    public bool Loops { get; init; }
    public List<Track> Tracks { get; } = [];
    public CallList Calls { get; } = [];
    public List<Exit> Exits { get; } = [];
}

/// <summary>A way into another state. All that it names must hold.</summary>
public sealed class Exit(string to)
{
    public string To { get; } = to;

    /// <summary>Opened by this trigger, which it uses up.</summary>
    public string? On { get; init; }

    /// <summary>Open while this flag is up.</summary>
    public string? If { get; init; }

    /// <summary>Open while this flag is down.</summary>
    public string? Unless { get; init; }

    /// <summary>Open only once the state has run its length.</summary>
    public bool AtEnd { get; init; }
}

/// <summary>Methods to be called by name on the animated object, each at its moment.</summary>
public sealed class CallList : IEnumerable<(float Time, string Method, object? Argument)>
{
    private readonly List<(float Time, string Method, object? Argument)> _calls = [];

    public int Count => _calls.Count;
    public (float Time, string Method, object? Argument) this[int index] => _calls[index];

    public void Add(float time, string method, object? argument = null)
    {
        int index = _calls.FindLastIndex(call => call.Time <= time) + 1;
        _calls.Insert(index, (time, method, argument));
    }

    public IEnumerator<(float Time, string Method, object? Argument)> GetEnumerator() => _calls.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
