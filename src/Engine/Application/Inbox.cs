using System.Collections.Concurrent;

namespace Wadi.Engine;

/// <summary>What other threads want done on one: anybody may post, and one runs it when the time has come.</summary>
public sealed class Inbox
{
    private readonly ConcurrentQueue<Action> _posted = new();

    public void Post(Action action) => _posted.Enqueue(action);

    /// <summary>Runs what has been posted so far; what comes in meanwhile waits for the next time.</summary>
    /// <param name="until">Leaves the rest as soon as this is cancelled.</param>
    public void Run(CancellationToken until = default)
    {
        for (int left = _posted.Count; left > 0 && !until.IsCancellationRequested; left--)
            if (_posted.TryDequeue(out Action? action)) Guard.Run(action, static action => action(), static action => $"posted {action.Method.Name}");
    }
}
