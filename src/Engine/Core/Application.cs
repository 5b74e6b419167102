namespace Wadi.Engine;

/// <summary>
/// A running client: everything that would otherwise be static hangs on it, so that several can live in one process.
/// The host (the window, or a test) calls <see cref="Frame"/> again and again on one thread.
/// </summary>
public sealed class Application : IDisposable
{
    [ThreadStatic] private static Application? _current;

    private readonly List<Action> _pumps = [];
    private object?[] _slots = new object?[64];

    public Application()
    {
        _current = this;
        Routines = new(Clock);
        Calls = new(Clock);
        Tweens = new(Clock);
        Drawing = new(Screen);
        Scene = new(this);
    }

    /// <summary>The application of this thread.</summary>
    public static Application Current => _current ?? throw new InvalidOperationException("No application runs on this thread.");
    public static Application? TryCurrent => _current;

    public Clock Clock { get; } = new();
    public Scene Scene { get; }
    public Tweens Tweens { get; }
    public Screen Screen { get; } = new();
    public SceneDrawer Drawing { get; }
    public Templates Templates { get; } = new();
    public bool IsPaused { get; private set; }
    public bool IsQuitting { get; private set; }

    /// <summary>Hears every log line; the console does when nobody listens.</summary>
    public event Action<LogLevel, string>? Logged;

    internal RoutineRunner Routines { get; }
    internal DelayedCalls Calls { get; }

    /// <summary>Adds something that delivers what came in from outside, at the start of each frame.</summary>
    public void AddPump(Action pump) => _pumps.Add(pump);
    public void RemovePump(Action pump) => _pumps.Remove(pump);

    /// <summary>The application's one object of a kind, made on first use: for values that would otherwise be static.</summary>
    public T Get<T>() where T : class, new() => Slot<T>() is T known ? known : (T)(Slot<T>() = new T());

    /// <summary>Where the application keeps its one object of a kind; empty until somebody fills it.</summary>
    public ref object? Slot<T>()
    {
        int index = SlotOf<T>.Index;
        if (index >= _slots.Length) Array.Resize(ref _slots, Math.Max(index + 1, _slots.Length * 2));
        return ref _slots[index];
    }

    /// <summary>Lives one frame: what came in, fixed steps, updates, routines and delayed calls, tweens, late updates, drawing.</summary>
    /// <param name="seconds">Real time since the last frame.</param>
    public void Frame(double seconds)
    {
        Application? before = _current;
        _current = this;
        try
        {
            if (IsPaused)
            {
                Clock.PassRealTime(seconds);
                return;
            }
            Clock.BeginFrame(seconds);
            for (int i = 0; i < _pumps.Count; i++) Guard(_pumps[i]);
            Clock.RunFixedSteps(Scene.RunFixedStep);
            Scene.RunUpdates();
            Routines.Run();
            Calls.Run();
            Tweens.Run();
            Scene.RunLateUpdates();
            Drawing.DrawScene();
        }
        finally
        {
            _current = before;
        }
    }

    public void Pause()
    {
        if (IsPaused) return;
        IsPaused = true;
        Scene.Tell(Callbacks.Paused);
    }

    public void Resume()
    {
        if (!IsPaused) return;
        IsPaused = false;
        Scene.Tell(Callbacks.Resumed);
    }

    /// <summary>Tells every component once that the program ends; the host then leaves its loop.</summary>
    public void Quit()
    {
        if (IsQuitting) return;
        IsQuitting = true;
        Scene.Tell(Callbacks.Quit);
    }

    public void Dispose()
    {
        Quit();
        Scene.Root.Destroy();
        if (_current == this) _current = null;
    }

    internal void Write(LogLevel level, string text)
    {
        if (Logged == null) Log.WriteToConsole(level, text);
        else Logged(level, text);
    }

    private static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception fault)
        {
            Log.Error($"{action.Method.DeclaringType?.Name}.{action.Method.Name}", fault);
        }
    }

    private static class Slots
    {
        private static int _count;
        public static int Next() => Interlocked.Increment(ref _count) - 1;
    }

    private static class SlotOf<T>
    {
        public static readonly int Index = Slots.Next();
    }
}
