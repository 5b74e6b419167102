using Wadi.Rules;

namespace Wadi.Server;

/// <summary>What each day brings: new cards in the shop, new quests.</summary>
internal static class Daily
{
    private const int Quests = 3;

    /// <summary>Cards that the shop sells for gold in a day, by rarity.</summary>
    private static readonly (Rarity Rarity, int Count)[] ShopCards = [(Rarity.Common, 3), (Rarity.Rare, 2), (Rarity.Epic, 1)];

    /// <summary>What a player can do, and this server counts.</summary>
    private static readonly QuestType[] Possible =
    [
        QuestType.PURCHASE_CARD, QuestType.OPEN_CHEST, QuestType.COLLECT_GOLD, QuestType.UNLOCK_CARD, QuestType.UPGRADE_CARD,
    ];

    /// <summary>Brings whatever is due.</summary>
    public static void Refresh(Account me, long now, Random dice)
    {
        if (Days.HasCome(me.NextShop, now)) RefreshShop(me, now, dice);
        if (Days.HasCome(me.NextQuests, now)) RefreshQuests(me, now, dice);
    }

    public static void RefreshShop(Account me, long now, Random dice)
    {
        me.NextShop = Days.Next(now);
        me.Shop.Clear();
        foreach ((Rarity rarity, int count) in ShopCards)
        {
            CardType[] cards = CardPool.Of(rarity, me.Arena);
            dice.Shuffle(cards);
            me.Shop.AddRange(cards.Take(count).Select(static card => new ShopCard(card, 0, 0, 0, false, ShopStatus.AVAILABLE)));
        }
    }

    public static void RefreshQuests(Account me, long now, Random dice)
    {
        me.NextQuests = Days.Next(now);
        me.CanRerollQuest = true;
        me.Quests.Clear();
        while (me.Quests.Count < Quests) me.Quests.Add(NewQuest(me, dice));
    }

    /// <summary>One that the player does not have, of another kind than those.</summary>
    public static DailyQuest NewQuest(Account me, Random dice)
    {
        QuestType?[] taken = [.. me.Quests.Select(static quest => DailyQuestReference.Get(quest.questId)?.questType)];
        DailyQuestReference[] left = [.. DailyQuestReference.GetAllQuests().Where(quest =>
            Possible.Contains(quest.questType) && !taken.Contains(quest.questType) && CanDo(me, quest.questId))];
        QuestId chosen = left[dice.Next(left.Length)].questId;
        return new(chosen, NamesCard(chosen) ? (int)me.Cards[dice.Next(me.Cards.Count)].cardType : 0);
    }

    private static bool NamesCard(QuestId quest) => quest is QuestId.UPGRADE_CARD_RANDOM_SMALL or QuestId.UPGRADE_CARD_RANDOM_MEDIUM;

    private static bool CanDo(Account me, QuestId quest) => quest switch
    {
        QuestId.UPGRADE_CARD_RANDOM_EPIC => Holds(me, Rarity.Epic),
        QuestId.UPGRADE_CARD_RANDOM_LEGENDARY => Holds(me, Rarity.Legend),
        _ => true,
    };

    private static bool Holds(Account me, Rarity rarity) => me.Cards.Exists(card => card.cardRef?.rarity == rarity);
}
