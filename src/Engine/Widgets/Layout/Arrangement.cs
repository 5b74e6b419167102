using System.Numerics;

namespace Wadi.Engine;

/// <summary>Whether the rows that follow the first stand below or above it.</summary>
public enum RowsGo { Down, Up }

/// <summary>Lines up the children of its object in rows.</summary>
public abstract class Arrangement : Layout, IMirrored
{
    private readonly List<SceneObject> _shown = [];
    private readonly List<Vector2> _before = [];
    private bool _hasPlaced;

    /// <summary>How many stand in a row; 0 puts all into one.</summary>
    public int Columns { get; set; }
    public RowsGo Direction { get; set; }

    /// <summary>Begins each row at the right, as in Arabic.</summary>
    public bool FromRight { get; set; }

    /// <summary>The point of the whole block that stands on the object's origin.</summary>
    public Pivot Pivot { get; set; }

    /// <summary>Children that are switched off leave no gap.</summary>
    public bool HideInactive { get; set; } = true;

    /// <summary>Another order than that of the children.</summary>
    public Comparison<SceneObject>? Order { get; set; }

    /// <summary>Centres the last row when it is not full.</summary>
    public bool CenterLastRow { get; set; }

    /// <summary>Children glide to their new places instead of standing there at once, but for the first time.</summary>
    public bool IsSmooth { get; set; }

    /// <summary>Afterwards moves the whole into what its panel shows.</summary>
    public bool KeepWithinPanel { get; set; }

    public event Action? Repositioned;

    public virtual void Mirror() => (Pivot, FromRight) = (Pivot.Turned(), !FromRight);

    protected sealed override void Arrange()
    {
        IReadOnlyList<SceneObject> all = Object.ChildObjects;
        _shown.Clear();
        _before.Clear();
        for (int i = 0; i < all.Count; i++)
        {
            _before.Add(all[i].At);
            if (!HideInactive || all[i].Active) _shown.Add(all[i]);
        }
        if (Order != null) SortStably(_shown, Order);
        if (_shown.Count > 0) Place(_shown);
        Glide(all);
        _hasPlaced = true;
        if (KeepWithinPanel) MoveIntoPanel();
        Object.Panel?.Get<ScrollView>()?.UpdateBoundsSoon();
        Repositioned.Tell();
    }

    /// <summary>Gives every child its place.</summary>
    protected abstract void Place(List<SceneObject> children);

    /// <summary>Lets children go from where they were to where they have just been put; those on their way already go on to the new place.</summary>
    private void Glide(IReadOnlyList<SceneObject> all)
    {
        for (int i = 0; i < all.Count; i++)
        {
            Vector2 goal = all[i].At;
            bool isOnItsWay = all[i].Get<SpringPosition>() is { Enabled: true };
            if (!isOnItsWay && (!IsSmooth || !_hasPlaced || goal == _before[i])) continue;
            all[i].At = _before[i];
            SpringPosition.Begin(all[i], goal, 15);
        }
    }

    private void MoveIntoPanel()
    {
        if (Object.Panel is not { Visible: { } visible } panel || Object.BoundsOfWidgets(panel.Object) is not { } bounds) return;
        Vector2 way = bounds.WayInto(visible);
        Vector3 from = panel.Object.FromLocal(Vector3.Zero), to = panel.Object.FromLocal(new(way, 0));
        if (way != Vector2.Zero) Object.Position += to - from;
        panel.Get<ScrollView>()?.UpdateBounds();
    }

    /// <summary>Few children and mostly in order already: equals keep their order.</summary>
    private static void SortStably(List<SceneObject> list, Comparison<SceneObject> order)
    {
        for (int i = 1; i < list.Count; i++)
        {
            SceneObject moving = list[i];
            int at = i;
            for (; at > 0 && order(list[at - 1], moving) > 0; at--) list[at] = list[at - 1];
            list[at] = moving;
        }
    }
}
