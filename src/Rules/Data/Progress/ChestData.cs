namespace Wadi.Rules;

/// <summary>What a chest holds in an arena, and what it costs. A price of 0 means that it is not sold for that.</summary>
public sealed class ChestData
{
    public ChestType type { get; init; }

    /// <summary>The arena's number; for the clan's chest its level.</summary>
    public int arena { get; init; }
    public int totalCards { get; init; }
    public int goldMin { get; init; }
    public int goldMax { get; init; }
    public int gemMin { get; init; }
    public int gemMax { get; init; }
    public int shopGemPrice { get; init; }
    public int shopGoldPrice { get; init; }
    public int shopOfferGemPrice { get; init; }

    /// <summary>Crowns from the start of the season that lead to this level of the clan's chest.</summary>
    public int crownRequired { get; init; }
    public int bonusQuantity { get; init; }

    /// <summary>Training chests are the same in every arena.</summary>
    public static ChestData? Get(int type, int arena) => GameData.Current.Chests.Find(type, type == (int)ChestType.Training ? 0 : arena);
    public static ChestData? Get(ChestType chestType, Arena arena) => Get((int)chestType, (int)arena);
    public static ChestData? Get(int chestType, Arena arena) => Get(chestType, (int)arena);
    public static ChestData? Get(ChestType chestType, int arena) => Get((int)chestType, arena);
    public static IReadOnlyList<ChestData> GetAllChestData() => GameData.Current.Chests;

    /// <summary>
    /// For a chest that somebody has already: where its row is missing, it is that of the arena below. Levels of the clan's chest
    /// don't stand in for each other.
    /// </summary>
    public static ChestData? GetNearest(ChestType type, int arena) =>
        Get(type, arena) ?? (arena > 0 && type != ChestType.TribeChest ? GetNearest(type, arena - 1) : null);

    /// <summary>The clan's crowns beyond what its chest's level took.</summary>
    public static int GetRedundantCrownInLevel(int level, int cumculativeCrown) =>
        cumculativeCrown - (Get(ChestType.TribeChest, level)?.crownRequired ?? 0);

    internal static ChestData Read(DataRow row) => new()
    {
        type = row.Name<ChestType>(0),
        arena = row.Int(1),
        totalCards = row.Int(2),
        goldMin = row.Int(3),
        goldMax = row.Int(4),
        gemMin = row.Int(5),
        gemMax = row.Int(6),
        shopGemPrice = row.Int(13),
        shopGoldPrice = row.Int(14),
        shopOfferGemPrice = row.Int(18),
        crownRequired = row.Int(19),
        bonusQuantity = row.Int(20),
    };
}
