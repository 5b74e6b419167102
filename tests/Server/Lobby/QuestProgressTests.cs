using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server.Tests;

/// <summary>Tests for which daily quests and achievements each command counts, and for which of the two players that it concerns.</summary>
public sealed class QuestProgressTests : IAsyncLifetime
{
    private const long BattleId = 7;

    /// <summary>
    /// One quest of each type that commands can advance. Quests for new cards are missing, because chests contain them at random.
    /// </summary>
    private static readonly QuestId[] Quests =
    [
        QuestId.UPGRADE_CARD_ANY, QuestId.PURCHASE_CARD_ANY_MEDIUM, QuestId.PURCHASE_CHEST, QuestId.PURCHASE_SPECIAL_OFFER, QuestId.OPEN_CHEST_FREE,
        QuestId.OPEN_CHEST_ADVANCE, QuestId.COLLECT_GOLD_MEDIUM, QuestId.WATCH_REPLAY, QuestId.SHARE_REPLAY, QuestId.DONATE_ANY,
        QuestId.RECEIVE_DONATE_ANY,
    ];

    private static readonly Achievement[] Achievements = [Achievement.TeamPlayer, Achievement.FriendInNeed, Achievement.TVDirodi, Achievement.Completionist];

    private TestPlayers _players = null!;

    public async ValueTask InitializeAsync()
    {
        _players = await TestPlayers.Start(":memory:");
        await _players.CreatePlayers(1, 2);
        await _players.ChangeDatabase(static async work =>
        {
            foreach (long id in (long[])[1, 2])
            {
                Account account = (await work.Load<Account>(id))!;
                (account.Arena, account.Gold, account.Gems) = (Arena.Arena2, 50_000, 5000);
                account.Cards = [new(CardType.Knight, 1, 20, CardStatus.Active, isNewUnlock: false)];
                account.Shop = [new(CardType.Knight, 0, 0, 0, false, 0), new(CardType.Archer, 5, 1, long.MaxValue, true, 0)];
                account.Offers = [new(ShopOffer.OfferType.CHEST_OFFER, (int)ChestType.Epic, Arena.Arena2, long.MaxValue, ShopStatus.AVAILABLE, false, 0)];
            }
            await work.Run(
                "INSERT INTO replays (id, arena, grade, score, views, record, inputs, edition, is_alike) VALUES (@id, 1, @grade, 0, 0, '{}', '', @edition, 1)",
                ("id", BattleId), ("grade", (int)ReplayGrade.Suitable), ("edition", ReplayValidator.RulesAndTablesHash));
        });
        long clan = (await _players.CreateClan(1))[TRIBE][ID].Long;
        Assert.Equal(0, await _players.GetErrorCode(2, JOIN_TRIBE, clan));
        _players.Clock.AdvanceTime(TimeSpan.FromHours(1));
    }

    public async ValueTask DisposeAsync() => await _players.DisposeAsync();

    [Fact]
    public async Task CommandsCountForTheQuestsAndAchievementsOfTheRightPlayer()
    {
        await CheckAdvancedQuests("1 UPGRADE_CARD_ANY", 1, UPGRADE_CARD, new() { [ID] = (int)CardType.Knight, [LEVEL] = 2 });
        await CheckAdvancedQuests("1 PURCHASE_CARD_ANY_MEDIUM", 1, PURCHASE_CARD, new() { [ID] = (int)CardType.Knight, [QUANTITY] = 3 });
        await CheckAdvancedQuests("1 PURCHASE_CARD_ANY_MEDIUM", 1, PURCHASE_CARD_PACK, new() { [ID] = (int)CardType.Archer });
        await CheckAdvancedQuests("1 PURCHASE_CHEST, 1 OPEN_CHEST_ADVANCE, 1 COLLECT_GOLD_MEDIUM", 1, PURCHASE_CHEST, new() { [ID] = (int)ChestType.Giant });
        await CheckAdvancedQuests("1 PURCHASE_CHEST, 1 PURCHASE_SPECIAL_OFFER", 1, PURCHASE_OFFER_CHEST, new() { [ID] = (int)ChestType.Epic });
        await CheckAdvancedQuests("1 OPEN_CHEST_FREE, 1 COLLECT_GOLD_MEDIUM", 1, OPEN_CHEST, new() { [ID] = (int)ChestType.Free });
        await CheckAdvancedQuests("1 WATCH_REPLAY, 1 TVDirodi", 1, GET_REPLAY, new() { [ID] = BattleId });
        await CheckAdvancedQuests("1 SHARE_REPLAY", 1, SHARE_REPLAY, new() { [ID] = BattleId, [MESSAGE] = "Look!" });
        await CheckAdvancedQuests("1 PURCHASE_CHEST", 1, SEND_GIFT_CHEST, new() { [ID] = 2, [CHEST_ID] = (int)ChestType.Giant });
        long gift = _players.GetMessages(2, EventMessageTypeEnum.NEW_CHEST_GIFT).Single()[MESSAGES].Objects[0][MESSAGE_ID].Long;
        await CheckAdvancedQuests("2 OPEN_CHEST_ADVANCE, 2 COLLECT_GOLD_MEDIUM", 2, OPEN_GIFT_CHEST, new() { [ID] = gift });
        await CheckAdvancedQuests("", 1, REQUEST_CARD, new() { [ID] = (int)CardType.Knight });
        long request = ClanMessage.FromNetObject(_players.GetMessages(2, EventMessageTypeEnum.TRIBE_NEW_MESSAGE)[^1]).Id;
        await CheckAdvancedQuests("2 DONATE_ANY, 1 RECEIVE_DONATE_ANY, 2 FriendInNeed", 2, DONATE_CARD,
            new() { [ID] = request, [REQUEST_CARD_ID] = (int)CardType.Knight });
    }

    [Fact]
    public void OnlyANewCardCountsForTheQuestToUnlockOneAndJoinsTheDecks()
    {
        var account = new Account
        {
            Quests = [new(QuestId.UNLOCK_CARD)], Achievements = [new(Achievement.Gatherer)],
            Cards = [new(CardType.Knight, 1, 0, CardStatus.Active, isNewUnlock: false)],
        };
        account.AddCards(CardType.Knight, 1);
        Assert.Equal((0, 0), (account.Quests[0].progress, account.Decks[0].Count));
        account.AddCards(CardType.Archer, 1);
        Assert.Equal((1, 2), (account.Quests[0].progress, account.Achievements[0].progress));
        Assert.All(account.Decks, static deck => Assert.Equal([(int)CardType.Archer], deck));
    }

    /// <summary>
    /// Runs a command of a player who has all quests and achievements, and checks which of them have advanced, for both players.
    /// </summary>
    private async Task CheckAdvancedQuests(string expected, long player, string command, NetObject data)
    {
        await _players.ChangeDatabase(static async work =>
        {
            foreach (long id in (long[])[1, 2])
            {
                Account account = (await work.Load<Account>(id))!;
                account.Quests = [.. Quests.Select(static quest => new DailyQuest(quest))];
                account.Achievements = [.. Achievements.Select(static achievement => new UserAchievement(achievement))];
            }
        });
        Assert.Equal((command, 0), (command, await _players.GetErrorCode(player, command, data)));
        List<string> advanced = [];
        await _players.ChangeDatabase(async work =>
        {
            foreach (long id in (long[])[1, 2])
            {
                Account account = (await work.Load<Account>(id))!;
                advanced.AddRange(account.Quests.Where(static quest => quest.progress > 0).Select(quest => $"{id} {quest.questId}"));
                advanced.AddRange(account.Achievements.Where(static achievement => achievement.progress > 0).Select(achievement => $"{id} {achievement.type}"));
            }
        });
        Assert.Equal(expected.Split(", ", StringSplitOptions.RemoveEmptyEntries).Order(), advanced.Order());
    }
}
