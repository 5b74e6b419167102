namespace Wadi.Rules;

/// <summary>An object under an effect. It names the object instead of holding it, so that a snapshot can keep it as it is.</summary>
public readonly record struct BaseObjectBuffEffectReference
{
    public EffectStatus status { get; init; }
    public int baseObjectId { get; init; }
    public ObjectTeam baseObjectTeam { get; init; }

    /// <summary>What the effect has added to the object's speed, and takes away again when it ends.</summary>
    public int speedBuff { get; init; }
    public int frameToEndSpellAffect { get; init; }
    public int nextPoisonFrame { get; init; }
    public int damage { get; init; }
    public int crownTownDamage { get; init; }

    internal void AddTo(ref StateHash hash)
    {
        hash.Add((int)status);
        hash.Add(baseObjectId);
        hash.Add(baseObjectTeam);
        hash.Add(speedBuff);
        hash.Add(frameToEndSpellAffect);
        hash.Add(nextPoisonFrame);
        hash.Add(damage);
        hash.Add(crownTownDamage);
    }
}
