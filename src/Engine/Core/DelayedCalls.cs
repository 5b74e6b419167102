namespace Wadi.Engine;

/// <summary>
/// Calls that a component has put off, addressed by the component and the method's name. They run on scaled time, go
/// on while their object is inactive, and end with it.
/// </summary>
internal sealed class DelayedCalls(Clock clock)
{
    private struct Pending
    {
        public Component Owner;
        public Action? Method;
        public double Due;
        public float Every;
        public int NotBefore;
    }

    private readonly List<Pending> _calls = [];

    public void Add(Component owner, Action method, float seconds, float every) => _calls.Add(new()
    {
        Owner = owner,
        Method = method,
        Due = clock.Time + Math.Max(0, seconds),
        Every = every,
        NotBefore = clock.Frame + 1,
    });

    public bool IsPending(Component owner, string? method)
    {
        foreach (Pending call in _calls) if (IsMeant(call, owner, method)) return true;
        return false;
    }

    public void Cancel(Component owner, string? method = null)
    {
        for (int i = 0; i < _calls.Count; i++)
            if (IsMeant(_calls[i], owner, method)) _calls[i] = default;
    }

    public void Run()
    {
        int count = _calls.Count;
        for (int i = 0; i < count; i++)
        {
            Pending call = _calls[i];
            if (call.Method == null || clock.Frame < call.NotBefore || clock.Time < call.Due) continue;
            // Settled before the call, so that it may cancel or arm itself anew.
            _calls[i] = call.Every > 0 ? call with { Due = Math.Max(call.Due + call.Every, clock.Time) } : default;
            try
            {
                call.Method();
            }
            catch (Exception fault)
            {
                Log.Error($"{call.Owner.GetType().Name}.{call.Method.Method.Name}", fault);
            }
        }
        _calls.RemoveAll(static call => call.Method == null);
    }

    private static bool IsMeant(in Pending call, Component owner, string? method) =>
        call.Method != null && call.Owner == owner && (method == null || call.Method.Method.Name == method);
}
