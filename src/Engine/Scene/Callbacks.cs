using System.Collections.Concurrent;

namespace Wadi.Engine;

/// <summary>The callbacks that a component class really has, so that nobody calls thousands of empty ones each frame.</summary>
[Flags]
internal enum Callbacks { None = 0, Updated = 1, LateUpdated = 2, FixedStep = 4, Started = 8, Paused = 16, Resumed = 32, Quit = 64 }

internal static class CallbacksOf
{
    // Derived from the classes alone, so sharing it between applications is safe.
    private static readonly ConcurrentDictionary<Type, Callbacks> Known = new();

    public static Callbacks Class(Type type) => Known.GetOrAdd(type, static type =>
        Has(type, "OnUpdated", Callbacks.Updated) | Has(type, "OnLateUpdated", Callbacks.LateUpdated)
        | Has(type, "OnFixedStep", Callbacks.FixedStep) | Has(type, "OnStarted", Callbacks.Started)
        | Has(type, "OnPaused", Callbacks.Paused) | Has(type, "OnResumed", Callbacks.Resumed) | Has(type, "OnQuit", Callbacks.Quit));

    private static Callbacks Has(Type type, string method, Callbacks flag)
    {
        const System.Reflection.BindingFlags any = System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic;
        return type.GetMethod(method, any, Type.EmptyTypes)!.DeclaringType == typeof(Component) ? Callbacks.None : flag;
    }
}

/// <summary>Components to be called in turn. Members may come and go while it runs; newcomers wait for the next run.</summary>
internal sealed class CallbackList(string name, Action<Component> call)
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
            if (_members[i] is { } component) component.Guard(call, name);
        if (--_running > 0 || !_hasGaps) return;
        _members.RemoveAll(static component => component == null);
        _hasGaps = false;
    }
}
