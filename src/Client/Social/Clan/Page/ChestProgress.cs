using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Social;

/// <summary>How far a clan's chest has come on its way to the next level.</summary>
/// <param name="Reward">What the next level holds; at the highest that one.</param>
internal readonly record struct ChestProgress(int Part, int Whole, ChestData? Reward)
{
    public float Share => Whole > 0 ? (float)Part / Whole : 0;
    public string Text => Utils.GetShareText(Part, Whole);

    public static ChestProgress Of(ClanChestInfo chest)
    {
        int level = chest.tribeChest_Level, crowns = chest.tribeChest_CumulativeCrown;
        if (level >= GameConstants.HIGHEST_TRIBE_CHEST_LEVEL)
        {
            // The last step, done.
            int last = CrownsFor(GameConstants.HIGHEST_TRIBE_CHEST_LEVEL) - CrownsFor(GameConstants.HIGHEST_TRIBE_CHEST_LEVEL - 1);
            return new(last, last, ChestData.Get(ChestType.TribeChest, GameConstants.HIGHEST_TRIBE_CHEST_LEVEL));
        }
        int next = Math.Max(level + 1, GameConstants.LOWEST_TRIBE_CHEST_LEVEL);
        return new(Math.Max(0, ChestData.GetRedundantCrownInLevel(level, crowns)), CrownsFor(next) - CrownsFor(level), ChestData.Get(ChestType.TribeChest, next));
    }

    private static int CrownsFor(int level) => ChestData.Get(ChestType.TribeChest, level)?.crownRequired ?? 0;
}
