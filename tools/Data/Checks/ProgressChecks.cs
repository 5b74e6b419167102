using Wadi.Rules;

namespace Wadi.Data;

/// <summary>Arenas, levels, chests, quests and the rest of what lies around the battles.</summary>
internal static class ProgressChecks
{
    public static void Run(GameData data, DataFiles files, Report report)
    {
        IEnumerable<Arena> arenas = Enum.GetValues<Arena>().Where(static arena => arena != Arena.Total);
        report.CheckComplete(data.Arenas, "Arena.csv", static row => row.type, arenas);
        report.Check(data.Arenas, row => row.type == 0 || row.trophy > data.Arenas.Find((int)row.type - 1)?.trophy ? [] : ["it must ask for more trophies than the arena before it"]);
        report.CheckComplete(data.TowerLevels, "TowerLevel.csv", static row => row.level, Enumerable.Range(1, 13));

        report.CheckComplete(data.Chests, "ChestData.csv", static row => (row.type, row.arena), Enum.GetValues<ChestType>().SelectMany(chest => chest switch
        {
            ChestType.Training => [0],
            ChestType.TribeChest => Enumerable.Range(1, 10),
            _ => arenas.Select(static arena => (int)arena),
        }, static (chest, arena) => (chest, arena)));
        report.CheckComplete(data.ChestOdds, "ChestProbabilities.csv", static row => row.type, Enum.GetValues<ChestType>());
        report.Check(data.Chests, row => LookAtChest(row, data));

        report.CheckComplete(data.Achievements, "Achievements.csv", static row => (row.type, row.star), Enum.GetValues<Achievement>()
            .Where(static achievement => achievement != Achievement.TOTAL)
            .SelectMany(static achievement => Economy.IsOneLevelAchievement(achievement) ? [3] : Enumerable.Range(1, 3), static (achievement, star) => (achievement, star)));
        report.CheckComplete(data.Quests, "DailyQuests.csv", static row => row.questId, Enum.GetValues<QuestId>().Where(static quest => quest != QuestId.NONE));
        report.Check(data.Quests, static row => row.threshold > 0 && row.star > 0 ? [] : ["it asks for nothing or pays no star"]);
        report.CheckComplete(data.GoldPacks, "ShopGold.csv", static row => row.type, Enum.GetValues<ShopGoldItemType>().Where(static pack => pack != ShopGoldItemType.TOTAL));
        report.CheckComplete(data.Sounds, "UISoundFX.csv", static row => row.type, Enum.GetValues<UISoundType>());
        report.CheckComplete(data.Countries, "Country.csv", static row => row.countryCode2, []);
        if (data.Countries.FirstOrDefault()?.countryName != "International") report.Add("Country.csv", "the first row must stand for the whole world");

        foreach (DataRow row in new TableReader(files, static _ => { }).Rows("GameConstants.csv", 2))
            if (!ConstantValues.Names.Contains(row.Text(0))) report.Add(new(row.Place.File, row.Place.Line, $"there is no constant '{row.Text(0)}'"));
    }

    private static IEnumerable<string> LookAtChest(ChestData chest, GameData data)
    {
        if (chest.goldMin > chest.goldMax) yield return "the least gold is more than the most";
        if (chest.type == ChestType.Epic && (chest.shopGemPrice != 0 || chest.shopGoldPrice == 0)) yield return "epic chests are sold for gold only";
        if (chest.type == ChestType.TribeChest && chest.arena > 1 && chest.crownRequired <= data.Chests.Find((int)chest.type, chest.arena - 1)?.crownRequired)
            yield return "it must take more crowns than the level before";
    }
}
