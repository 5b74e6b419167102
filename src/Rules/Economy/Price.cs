namespace Wadi.Rules;

/// <summary>What something costs: gold or gems, never both.</summary>
public readonly record struct Price(int Gold, int Gems)
{
    public int Amount => Gold + Gems;
    public bool IsGold => Gold > 0;

    /// <summary>Whether somebody with so much can pay it as it is.</summary>
    public bool IsWithin(int gold, int gems) => gold >= Gold && gems >= Gems;
}
