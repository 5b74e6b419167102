namespace Wadi.Engine;

/// <summary>
/// A list of components that get the same callback. Components can be added and removed while it runs.
/// New ones are called from the next run on.
/// </summary>
internal sealed class CallbackList(LifecycleCallbacks callback)
{
    private readonly List<Component?> _components = [];
    private bool _hasRemovedComponents;
    private int _nestedRunCount;

    public void Add(Component component) => _components.Add(component);

    public void Remove(Component component)
    {
        int index = _components.IndexOf(component);
        if (index < 0) return;
        _components[index] = null;
        _hasRemovedComponents = true;
    }

    public void Run()
    {
        _nestedRunCount++;
        int count = _components.Count;
        for (int i = 0; i < count; i++)
            if (_components[i] is { } component) component.InvokeCallback(callback);
        if (--_nestedRunCount > 0 || !_hasRemovedComponents) return;
        _components.RemoveAll(static component => component == null);
        _hasRemovedComponents = false;
    }
}
