namespace Wadi.Rules;

/// <summary>Names a shape by index and team, as contacts and snapshots do; index -1 marks a free slot.</summary>
public readonly record struct SimpleBaseShape(int objectIndex, ObjectTeam objectTeam)
{
    public SimpleBaseShape(BaseShape shape) : this(shape.objectIndex, shape.objectTeam) { }
}

/// <summary>The shapes of one kind that a body touches. Those for whom there is no room are not recorded.</summary>
public struct ContactList
{
    private readonly SimpleBaseShape[] _slots;

    // Which shapes may be there, a bit for many: most questions are answered without a search.
    private ulong _seen;

    public ContactList(int slots)
    {
        _slots = new SimpleBaseShape[slots];
        Clear();
    }

    public int Count { get; private set; }
    public readonly ReadOnlySpan<SimpleBaseShape> Slots => _slots;

    public readonly bool Has(SimpleBaseShape shape) => (_seen & BitOf(shape)) != 0 && Find(shape) >= 0;

    /// <summary>Says whether the contact is new and there was room for it.</summary>
    public bool Add(SimpleBaseShape shape)
    {
        if (Count == _slots.Length || Has(shape)) return false;
        int free = 0;
        while (_slots[free].objectIndex != -1) free++;
        _slots[free] = shape;
        _seen |= BitOf(shape);
        Count++;
        return true;
    }

    /// <summary>Says whether it was there.</summary>
    public bool Remove(SimpleBaseShape shape)
    {
        if (!Has(shape)) return false;
        _slots[Find(shape)] = new(-1, ObjectTeam.Invalid);
        CountAnew();
        return true;
    }

    public void Clear()
    {
        Array.Fill(_slots, new(-1, ObjectTeam.PlayerTeam));
        CountAnew();
    }

    /// <summary>Takes over saved slots, pairs of index and team.</summary>
    public void Restore(ReadOnlySpan<int> saved)
    {
        for (int i = 0; i < _slots.Length; i++) _slots[i] = new(saved[2 * i], (ObjectTeam)saved[2 * i + 1]);
        CountAnew();
    }

    private readonly int Find(SimpleBaseShape shape)
    {
        for (int i = 0; i < _slots.Length; i++)
            if (_slots[i] == shape) return i;
        return -1;
    }

    private void CountAnew()
    {
        (_seen, Count) = (0, 0);
        foreach (SimpleBaseShape shape in _slots)
        {
            if (shape.objectIndex == -1) continue;
            _seen |= BitOf(shape);
            Count++;
        }
    }

    private static ulong BitOf(SimpleBaseShape shape) => 1UL << (shape.objectIndex * 2 + (int)shape.objectTeam);
}
