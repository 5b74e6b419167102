using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Tests;

/// <summary>
/// Many sprite names are composed in the code, for example from a rank or a state. Checks that a sprite exists for each of them. Otherwise
/// a missing one would be noticed only when a player opens the screen.
/// </summary>
public sealed class SpriteNameTests
{
    private const int ChestDropFrameCount = 6;

    private static readonly string[] FlagNames =
        ["AbuDhabi", "Diriyah", "Fujairah", "Ha'il", "Hejaz", "Jordan", "Kuwait_New", "Kuwait", "Oman", "Qatar", "Riyadh", "SaudiArabia",
            "UAE", "UnnAlQaiwain", "Yemen"];

    private readonly HashSet<string> _spriteNames = [.. Directory.EnumerateFiles(Path.Combine(ContentFolder.FindPath(), "pictures"), "*.atlas")
        .SelectMany(file => File.ReadLines(file)).Select(static line => line.Split('\t')).Where(static cells => cells[0] == "sprite")
        .Select(static cells => cells[1])];

    [Fact]
    public void EachChestHasSpritesForItsStatesShadowsAndDropAnimation()
    {
        foreach (ChestType type in Enum.GetValues<ChestType>())
        {
            Func<ChestType, string>[] states =
            [
                Utils.GetChestClosedSpriteName, Utils.GetChestHalfOpenSpriteName, Utils.GetChestOpenSpriteName,
                Utils.GetChestShadowClosedSpriteName, Utils.GetChestShadowHalfOpenSpriteName, Utils.GetChestShadowOpenSpriteName,
            ];
            AssertSpritesExist(states.Select(name => name(type)));
            if (type is not (ChestType.Crown or ChestType.DailyQuest or ChestType.TribeChest))
                AssertSpritesExist(Enumerable.Range(0, ChestDropFrameCount).Select(frame => Utils.GetChestDropInAnimation(type, frame)));
        }
    }

    [Fact]
    public void ChestsOfDifferentTypesAndStatesLookDifferent()
    {
        ChestType[] types = [.. Enum.GetValues<ChestType>().Where(static type => Utils.GetChestClosedSpriteName(type) != "")];
        (string Closed, string DropsIn)[] chests = [.. types
            .Where(static type => type is not (ChestType.Crown or ChestType.DailyQuest or ChestType.TribeChest))
            .Select(static type => (Utils.GetChestClosedSpriteName(type), Utils.GetChestDropInAnimation(type, 0))).Distinct()];
        Assert.Equal(chests.Length, chests.Select(static chest => chest.Closed).Distinct().Count());
        Assert.Equal(chests.Length, chests.Select(static chest => chest.DropsIn).Distinct().Count());
        foreach (ChestType type in types)
        {
            string[] states = [Utils.GetChestClosedSpriteName(type), Utils.GetChestHalfOpenSpriteName(type), Utils.GetChestOpenSpriteName(type)];
            Assert.Equal(states.Distinct(), states);
        }
    }

    /// <summary>The sprite of a shadow has the same name as the sprite of its chest, with another beginning.</summary>
    [Fact]
    public void EachChestHasItsOwnShadowInEachState()
    {
        foreach (ChestType type in Enum.GetValues<ChestType>().Where(static type => Utils.GetChestClosedSpriteName(type) != ""))
        {
            (string Chest, string Shadow)[] states =
            [
                (Utils.GetChestClosedSpriteName(type), Utils.GetChestShadowClosedSpriteName(type)),
                (Utils.GetChestHalfOpenSpriteName(type), Utils.GetChestShadowHalfOpenSpriteName(type)),
                (Utils.GetChestOpenSpriteName(type), Utils.GetChestShadowOpenSpriteName(type)),
            ];
            for (int state = 0; state < states.Length; state++)
            {
                Assert.EndsWith($"0{state}", states[state].Chest);
                // The epic and the legendary chest have the same shadow in all states.
                string chest = states[type is ChestType.Epic or ChestType.Legend ? 0 : state].Chest;
                Assert.Equal(type == ChestType.TribeChest ? chest.Replace("_Color", "_Shadow") : chest.Replace("Chest_", "Chest_Shadow__"), states[state].Shadow);
            }
        }
    }

    [Fact]
    public void EachArenaHasItsOwnPictureInThreeSizes()
    {
        Arena[] arenas = [.. Enum.GetValues<Arena>().Where(static arena => Utils.GetArenaThumbnailName(arena) != null)];
        Assert.Equal(GameConstants.HIGHEST_ARENA + 1, arenas.Length);
        Assert.Equal(arenas.Length, arenas.Select(Utils.GetArenaThumbnailName).Distinct().Count());
        foreach (Arena arena in arenas)
        {
            string normal = Utils.GetArenaThumbnailName(arena)!;
            Assert.Equal((normal + "Popup", normal + "Small"), (Utils.GetArenaThumbnailPopupName(arena), Utils.GetArenaThumbnailSmallName(arena)));
        }
    }

    [Fact]
    public void EachClanFlagHasASprite() =>
        AssertSpritesExist([.. FlagNames.Select(static name => "Flag_" + name), .. Enumerable.Range(0, 43).Select(static i => $"Flag_{i:00}"), "Flag_NoTribe"]);

    [Theory]
    [InlineData("cards",
        "Meter_Large_Green Meter_Large_Blue Meter_Large_Orange MainTowerHealth_RedFill Meter_XLarge_Empty MeterArrow_A MeterArrow_B "
            + "Icon_Cards_New Card_Gen_Back Card_Legendary_Back Card_MagicMirror_Frame Card_RareGlow Card_EpicGlow Card_Legendary "
            + "Panel_CardStat_Rare Panel_CardStat_Epic Panel_CardStat_Legendary")]
    [InlineData("chest slots and quests",
        "ChestPanel_Unlocking ChestPanel_Unlock ChestPanel_Empty ChestPanelB_Open ChestPanelB_Empty Chest_None Chest_Free_Mini "
            + "Chest_Free_Mini_Empty Scroll_QuestScroll Scroll_Empty")]
    [InlineData("shop",
        "Btn_ShopItem Shop_SpecialOfferPanel Divider_TextBox TitleBG_Special Icon_Coin Icon_Pearl Shop_Coins_Handful Shop_Coins_Bag "
            + "Shop_Coins_Box Shop_Gold_Boatload Shop_Pearls_Handful Brawler_WinningStreak Sheikh_LosingStreak")]
    [InlineData("clans and ranks",
        "Tribe_Chat_BoxNeutral Tribe_Chat_BoxJoined Tribe_Chat_BoxLeft ListItem_Panel Divider_InfoPanel_Dropshadow "
            + "Leaderboard_Rankmarker_Gold Leaderboard_Rankmarker_Silver Leaderboard_Rankmarker_Bronze Leaderboard_RankArrow_Up "
            + "Leaderboard_RankArrow_Down Leaderboard_RankEqual Leaderboard_Title_EN Leaderboard_Title_AR")]
    [InlineData("buttons and tabs",
        "Btn_Small_Green Btn_Small_Blue Btn_Small_Red Btn_Small_Green_Dwn Btn_Small_Blue_Dwn Btn_Small_Red_Dwn Btn_Play Btn_Pause "
            + "Modal_Tab_Active Modal_Tab_Inactive Alert_Red Alert_Green")]
    [InlineData("battles",
        "UnitHealth_Red_Shield UnitHealth_Blue_Shield Gradient_Red Gradient_Blue ReplaySpeed_Active ReplaySpeed_Inactive Oqal_Red "
            + "Oqal_Blue Splash_Title_EN Splash_Title_AR")]
    public void StatesAndRanksHaveTheirSprites(string description, string names) => AssertSpritesExist(names.Split(' '), description);

    private void AssertSpritesExist(IEnumerable<string> names, string description = "") =>
        Assert.All(names, name => Assert.True(_spriteNames.Contains(name), $"'{name}' is missing {description}"));
}
