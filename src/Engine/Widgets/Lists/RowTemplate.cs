namespace Wadi.Engine;

/// <summary>How a list makes one kind of row, and the widgets of that kind that wait to be used again.</summary>
internal sealed class RowTemplate(Func<EnhanceScrollPrefab> make)
{
    private readonly List<EnhanceScrollPrefab> _free = [];

    /// <summary>The height of all rows of this kind, if they share one.</summary>
    public float? FixedHeight { get; private set; }

    public EnhanceScrollPrefab Take(EnhanceScrollContent list)
    {
        while (_free.Count > 0)
        {
            EnhanceScrollPrefab last = _free[^1];
            _free.RemoveAt(_free.Count - 1);
            if (!last.IsDestroyed) return last;
        }
        EnhanceScrollPrefab made = make();
        made.Join(list);
        if (made.fixedHeight) FixedHeight = made.Height;
        return made;
    }

    public void Return(EnhanceScrollPrefab view) => _free.Add(view);

    public void Destroy()
    {
        foreach (EnhanceScrollPrefab view in _free) view.Object.Destroy();
        _free.Clear();
    }
}
