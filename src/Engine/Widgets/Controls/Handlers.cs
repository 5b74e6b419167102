using System.Collections;

namespace Wadi.Engine;

/// <summary>
/// What a control calls, in order; a handler may bring its own argument. The same method with the same argument is
/// called once, however often it was added. Layouts write <c>Clicked = { Close, { Choose, card } }</c>.
/// </summary>
public sealed class Handlers : IEnumerable<Action>
{
    private readonly record struct Handler(Delegate Method, object? Argument, Action Run);

    // Replaced, never changed, so that a handler may rebind the control that called it.
    private Handler[] _all = [];

    public void Add(Action method) => Add(new Handler(method, null, method));
    public void Add<T>(Action<T> method, T argument) => Add(new Handler(method, argument, () => method(argument)));

    /// <summary>In place of all that were there.</summary>
    public void Set(Action method)
    {
        Clear();
        Add(method);
    }

    public void Set<T>(Action<T> method, T argument)
    {
        Clear();
        Add(method, argument);
    }

    public void Clear() => _all = [];

    /// <summary>Handlers of a destroyed component are passed over.</summary>
    public void Run(Component from)
    {
        foreach (Handler handler in _all)
        {
            if (handler.Method.Target is Component { IsDestroyed: true }) continue;
            Guard.Run((handler, from), static at => at.handler.Run(), static at => $"{at.handler.Method.Method.Name}, called by {at.from.GetType().Name} on '{at.from.Name}'");
        }
    }

    public IEnumerator<Action> GetEnumerator() => _all.Select(handler => handler.Run).GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Add(Handler handler)
    {
        foreach (Handler known in _all)
            if (known.Method.Equals(handler.Method) && Equals(known.Argument, handler.Argument)) return;
        _all = [.. _all, handler];
    }
}
