using Wadi.Rules;

namespace Wadi.Data;

/// <summary>
/// Every level adds a tenth. The rarer a card, the fewer levels it has, and the higher it starts: all reach the same
/// strength at the end.
/// </summary>
internal static class Growth
{
    /// <summary>The level at which common cards meet the rarest of their strength.</summary>
    public const int FairLevel = 9;

    private const double EachLevel = 1.1;

    /// <summary>How many levels above a common card a card of that rarity stands.</summary>
    public static int GetLead(Rarity rarity) => GetHighestLevel(Rarity.Common) - GetHighestLevel(rarity);

    /// <summary>The highest level that cards reach; tables hold one more.</summary>
    public static int GetHighestLevel(Rarity rarity) => rarity switch
    {
        Rarity.Common => 13,
        Rarity.Rare => 11,
        Rarity.Epic => 8,
        _ => 5,
    };

    public static int Grow(int first, Rarity rarity, int level)
    {
        // Multiplied step by step: the last bit of a power may differ between machines.
        double grown = first;
        for (int i = 1; i < level + GetLead(rarity); i++) grown *= EachLevel;
        return (int)Math.Round(grown, MidpointRounding.AwayFromZero);
    }
}
