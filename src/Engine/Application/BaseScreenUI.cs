namespace Wadi.Engine;

/// <summary>
/// Base of the roots of a screen's interface. Like a <see cref="MySingleton{T}"/>, but once one of its type has been
/// destroyed there is none for the rest of the run.
/// </summary>
public abstract class BaseScreenUI<T> : Component where T : BaseScreenUI<T>, new()
{
    private sealed class Slot
    {
        public T? Instance;
        public bool IsQuitting;
    }

    /// <summary>Cleared by the subclass once it has set itself up.</summary>
    public bool isFirstInit = true;

    public static T? Instance
    {
        get
        {
            Application application = Application.Current;
            Slot slot = application.Get<Slot>();
            if (slot.IsQuitting) return null;
            if (slot.Instance.Alive() is { } known) return known;

            slot.Instance = application.Scene.Root.GetBelow<T>(evenInactive: true);
            if (slot.Instance != null) return slot.Instance;
            slot.Instance = application.Scene.Add(new T());
            slot.Instance.Init();
            slot.Instance.Name = typeof(T).Name;
            return slot.Instance;
        }
    }

    public virtual void Init() { }
    public virtual void Hide() { }
    public virtual void Show() { }
    public virtual void Reset() { }
    public virtual void Destroy() { }

    protected override void OnDestroyed() => Application.Get<Slot>().IsQuitting = true;
}
