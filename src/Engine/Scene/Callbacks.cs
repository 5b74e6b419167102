using System.Collections.Concurrent;
using System.Reflection;

namespace Wadi.Engine;

/// <summary>What a component can be told of: each has its method there, such as OnUpdated.</summary>
[Flags]
internal enum Callbacks
{
    Created = 1, Started = 2, Enabled = 4, Disabled = 8, Updated = 16, LateUpdated = 32, FixedStep = 64, Paused = 128, Resumed = 256, Quit = 512, Destroyed = 1024,
}

/// <summary>The callbacks that a component class really has, so that nobody calls thousands of empty ones each frame.</summary>
internal static class CallbacksOf
{
    private const BindingFlags Methods = BindingFlags.Instance | BindingFlags.NonPublic;

    // Derived from the classes alone, so sharing it between applications is safe.
    private static readonly ConcurrentDictionary<Type, Callbacks> Known = new();

    public static Callbacks Class(Type type) => Known.GetOrAdd(type, static type =>
    {
        Callbacks has = default;
        foreach (Callbacks one in Enum.GetValues<Callbacks>())
            if (type.GetMethod($"On{one}", Methods, Type.EmptyTypes)!.DeclaringType != typeof(Component)) has |= one;
        return has;
    });
}

/// <summary>Components to be called in turn. Members may come and go while it runs; newcomers wait for the next run.</summary>
internal sealed class CallbackList(Callbacks callback)
{
    private readonly List<Component?> _members = [];
    private bool _hasGaps;
    private int _running;

    public void Add(Component component) => _members.Add(component);

    public void Remove(Component component)
    {
        int index = _members.IndexOf(component);
        if (index < 0) return;
        _members[index] = null;
        _hasGaps = true;
    }

    public void Run()
    {
        _running++;
        int count = _members.Count;
        for (int i = 0; i < count; i++)
            if (_members[i] is { } component) component.Tell(callback);
        if (--_running > 0 || !_hasGaps) return;
        _members.RemoveAll(static component => component == null);
        _hasGaps = false;
    }
}
