using System.Collections.Concurrent;

namespace Wadi.Engine;

/// <summary>Queue of actions that any thread may add to. One thread runs them.</summary>
public sealed class ActionQueue
{
    private readonly ConcurrentQueue<Action> _actions = new();

    public void Enqueue(Action action) => _actions.Enqueue(action);

    /// <summary>Runs the actions that are in the queue now. Actions that are added meanwhile wait for the next call.</summary>
    /// <param name="until">When this is cancelled, the remaining actions stay in the queue.</param>
    public void Run(CancellationToken until = default)
    {
        for (int left = _actions.Count; left > 0 && !until.IsCancellationRequested; left--)
            if (_actions.TryDequeue(out Action? action)) CallbackRunner.Run(action, static action => action(), static action => $"posted {action.Method.Name}");
    }
}
