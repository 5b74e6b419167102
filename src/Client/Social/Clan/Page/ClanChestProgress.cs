using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Social;

/// <summary>Progress of a clan chest towards its next level, in crowns.</summary>
/// <param name="Crowns">Crowns that the clan has won since the chest's last level.</param>
/// <param name="RequiredCrowns">Crowns between the last and the next level.</param>
/// <param name="Reward">Content of the chest at the next level. At the highest level, this is the content of that level.</param>
internal readonly record struct ClanChestProgress(int Crowns, int RequiredCrowns, ChestData? Reward)
{
    public float Fraction => RequiredCrowns > 0 ? (float)Crowns / RequiredCrowns : 0;
    public string Text => Utils.GetFractionText(Crowns, RequiredCrowns);

    public static ClanChestProgress Calculate(ClanChestInfo chest)
    {
        int level = chest.tribeChest_Level, crowns = chest.tribeChest_CumulativeCrown;
        if (level >= GameConstants.HIGHEST_TRIBE_CHEST_LEVEL)
        {
            // At the highest level, the progress bar shows the crowns of the last level as complete.
            int lastLevelCrowns = GetRequiredCrowns(GameConstants.HIGHEST_TRIBE_CHEST_LEVEL) - GetRequiredCrowns(GameConstants.HIGHEST_TRIBE_CHEST_LEVEL - 1);
            return new(lastLevelCrowns, lastLevelCrowns, ChestData.Get(ChestType.TribeChest, GameConstants.HIGHEST_TRIBE_CHEST_LEVEL));
        }
        int nextLevel = Math.Max(level + 1, GameConstants.LOWEST_TRIBE_CHEST_LEVEL);
        return new(Math.Max(0, ChestData.GetRedundantCrownInLevel(level, crowns)), GetRequiredCrowns(nextLevel) - GetRequiredCrowns(level),
            ChestData.Get(ChestType.TribeChest, nextLevel));
    }

    private static int GetRequiredCrowns(int level) => ChestData.Get(ChestType.TribeChest, level)?.crownRequired ?? 0;
}
