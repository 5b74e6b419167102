namespace Wadi.Engine;

/// <summary>
/// The event bus. An event reaches at once every listener of exactly its class, inside the raiser's call. A listener
/// that fails is logged and stops neither the others nor the raiser, which is often a step of a battle.
/// </summary>
public sealed class EventManager : MySingleton<EventManager>
{
    /// <summary>When set, the frame's drain of the queue stops once its time is used up.</summary>
    public bool LimitQueueProcesing;

    /// <summary>The drain's time in seconds.</summary>
    public float QueueProcessTime;

    private readonly Queue<BaseUIEvent> _eventQueue = [];

    // Chains are replaced, never changed, so a running dispatch keeps the listeners it began with.
    private readonly Dictionary<Type, EventDelegate[]> _delegates = [];
    private readonly Dictionary<Delegate, EventDelegate> _delegateLookup = [];

    public void AddListener<T>(EventDelegate<T> listener) where T : BaseUIEvent => Register(listener, e => listener((T)e));

    /// <summary>Listens to one event only. A listener that is there already stays what it was.</summary>
    public void AddListenerOnce<T>(EventDelegate<T> listener) where T : BaseUIEvent
    {
        bool isOver = false;
        Register(listener, e =>
        {
            // Whoever hears an event may raise another of its kind at once.
            if (isOver) return;
            isOver = true;
            RemoveListener(listener);
            listener((T)e);
        });
    }

    public void RemoveListener<T>(EventDelegate<T> listener) where T : BaseUIEvent
    {
        if (!_delegateLookup.Remove(listener, out EventDelegate? wrapper) || !_delegates.TryGetValue(typeof(T), out EventDelegate[]? chain)) return;
        EventDelegate[] rest = Array.FindAll(chain, other => other != wrapper);
        if (rest.Length == 0) _delegates.Remove(typeof(T));
        else _delegates[typeof(T)] = rest;
    }

    public bool HasListener<T>(EventDelegate<T> listener) where T : BaseUIEvent => _delegateLookup.ContainsKey(listener);

    public void RemoveAll()
    {
        _delegates.Clear();
        _delegateLookup.Clear();
    }

    public void TriggerEvent(BaseUIEvent e)
    {
        Type type = e.GetType();
        if (!_delegates.TryGetValue(type, out EventDelegate[]? chain))
        {
            Log.Warning($"Event: {type.Name} has no listeners");
            return;
        }
        foreach (EventDelegate listener in chain) Tell(listener, e);
    }

    /// <summary>Keeps the event for the next frame; false when nobody listens to its class.</summary>
    public bool QueueEvent(BaseUIEvent e)
    {
        if (!_delegates.ContainsKey(e.GetType()))
        {
            Log.Warning($"EventManager: QueueEvent failed due to no listeners for event: {e.GetType().Name}");
            return false;
        }
        _eventQueue.Enqueue(e);
        return true;
    }

    protected override void OnUpdated()
    {
        float spent = 0;
        while (_eventQueue.Count > 0 && !(LimitQueueProcesing && spent > QueueProcessTime))
        {
            TriggerEvent(_eventQueue.Dequeue());
            if (LimitQueueProcesing) spent += Clock.Delta;
        }
    }

    protected override void OnQuit()
    {
        RemoveAll();
        _eventQueue.Clear();
    }

    private static void Tell(EventDelegate listener, BaseUIEvent e) =>
        Guard.Run((listener, e), static at => at.listener(at.e), static at => $"listener of {at.e.GetType().Name}");

    private void Register<T>(EventDelegate<T> listener, EventDelegate wrapper) where T : BaseUIEvent
    {
        if (_delegateLookup.TryAdd(listener, wrapper))
            _delegates[typeof(T)] = _delegates.TryGetValue(typeof(T), out EventDelegate[]? chain) ? [.. chain, wrapper] : [wrapper];
    }
}
