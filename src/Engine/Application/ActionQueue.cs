using System.Collections.Concurrent;

namespace Wadi.Engine;

/// <summary>Queue of actions. Any thread can add actions, and one thread runs them.</summary>
public sealed class ActionQueue
{
    private readonly ConcurrentQueue<Action> _actions = new();

    public void Enqueue(Action action) => _actions.Enqueue(action);

    /// <summary>Runs the actions that are in the queue now. Actions that are added meanwhile wait for the next call.</summary>
    /// <param name="cancellation">When this is cancelled, the remaining actions stay in the queue.</param>
    public void Run(CancellationToken cancellation = default)
    {
        for (int remaining = _actions.Count; remaining > 0 && !cancellation.IsCancellationRequested; remaining--)
            if (_actions.TryDequeue(out Action? action))
                CallbackRunner.Run(action, static action => action(), static action => $"posted {action.Method.Name}");
    }
}
