using System.Numerics;

namespace Wadi.Engine;

/// <summary>Where items can be dropped. They become children of its object, or of another, and glide to their place there.</summary>
public sealed class DragSurface : Component
{
    /// <summary>What takes the items; an <see cref="Arrangement"/> on it gives them their places.</summary>
    public SceneObject? Container { get; set; }

    /// <summary>All of them unless it says otherwise.</summary>
    public Func<DragItem, bool>? Accepts { get; set; }

    public event Action<DragItem>? Received;

    internal bool Take(DragItem item)
    {
        if (Accepts?.Invoke(item) == false) return false;
        SceneObject container = Container ?? Object;
        item.Object.SetParent(container, keepWorld: true);
        SpringPosition.Begin(item.Object, Vector2.Zero, 16);
        container.Get<Arrangement>()?.RepositionSoon();
        Received.Tell(item);
        return true;
    }

    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();
}
