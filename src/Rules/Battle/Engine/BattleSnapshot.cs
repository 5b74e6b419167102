namespace Wadi.Rules;

/// <summary>A battle as it was after one step. The same ones are written again and again.</summary>
public sealed class BattleSnapshot
{
    /// <summary>Records that are kept when fewer are needed.</summary>
    internal sealed class Records
    {
        private readonly List<ObjectData> _records = [];

        public int Count { get; private set; }
        public ObjectData this[int index] => _records[index];
        public void Clear() => Count = 0;

        /// <summary>A record to fill.</summary>
        public ObjectData Add()
        {
            if (Count == _records.Count) _records.Add(new(BaseShape.maxData));
            return _records[Count++];
        }
    }

    /// <summary>The step; -1 for a snapshot not taken yet.</summary>
    public int frame { get; internal set; } = -1;

    internal BattleState.Saved state;
    internal readonly Records objects = new();
    internal readonly Records shapes = new();
    internal readonly List<DealDamageData> damage = [];
    internal readonly List<BaseObjectBuffEffectReference> buffs = [];
    internal readonly List<Projectile> projectiles = [];
}
