namespace Wadi.Rules;

/// <summary>A card at a level. There is one level more than cards can reach.</summary>
public sealed class BaseCardLevelReference
{
    public CardType type => cardReference.type;
    public int level { get; init; }
    public required BaseCardReference cardReference { get; init; }

    /// <summary>What it puts on the field, at the level that this has there.</summary>
    public BaseUnitLevelReference? unitLevelReference { get; init; }

    public static BaseCardLevelReference? Get(int type, int level) => GameData.Current.CardLevels.Find(type, level);
    public static BaseCardLevelReference? Get(CardType type, int level) => Get((int)type, level);
    public static IReadOnlyList<BaseCardLevelReference> GetAllCardLevel() => GameData.Current.CardLevels;

    public static int GetMaxCardLevel(Rarity rarity) => rarity switch
    {
        Rarity.Common => GameConstants.MAX_LEVEL_COMMON_CARD,
        Rarity.Rare => GameConstants.MAX_LEVEL_RARE_CARD,
        Rarity.Epic => GameConstants.MAX_LEVEL_EPIC_CARD,
        Rarity.Legend => GameConstants.MAX_LEVEL_LEGENDARY_CARD,
        _ => 1,
    };

    /// <summary>The last level that the table holds, which is past the last that a card can reach.</summary>
    public static int GetMaxCardLevelForInit(Rarity rarity) => GetMaxCardLevel(rarity) + (rarity is >= Rarity.Common and <= Rarity.Legend ? 1 : 0);
}
