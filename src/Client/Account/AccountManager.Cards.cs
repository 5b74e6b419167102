using Wadi.Client.Lobby;
using Wadi.Client.Platform;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Account;

// The player's cards: those found, those still to be found, and what is left over beside each deck.
public sealed partial class AccountManager
{
    private readonly List<PlayerCard> cardFoundList = [];
    private List<PlayerCard> cardNotFoundList = [];

    /// <summary>For each deck the found cards that are not in it.</summary>
    private readonly List<PlayerCard>[] _collections = [[], [], []];

    public CardSort cardSort { get; private set; }

    /// <summary>In the order in which they were found.</summary>
    public List<PlayerCard> GetCardFoundList() => cardFoundList;
    public List<PlayerCard> GetCardNotFoundList() => cardNotFoundList;
    public PlayerCard? GetPlayerCardByType(CardType cardType) => cardFoundList.Find(card => card.cardType == cardType);
    public List<PlayerCard>? GetCardCollection(int deckIndex) => _collections.ElementAtOrDefault(deckIndex);

    public int GetPlayerTotalCard() => cardFoundList.Count;
    public int GetGameTotalCard() => cardFoundList.Count + cardNotFoundList.Count;
    public int GetNumbNewCards() => cardFoundList.Count(static card => card.cardStatus == CardStatus.New);
    public int GetNumbUpgradeableCards() => cardFoundList.Count(card => card.CanUpgrade(gold));

    /// <summary>Cards that the clan can be asked for; epic ones only on their day.</summary>
    public List<PlayerCard> GetRequestableCardList() => cardFoundList.FindAll(static card => card.cardRef?.rarity <= Rarity.Rare);
    public List<PlayerCard> GetRequestableEpicSundayCardList() => cardFoundList.FindAll(static card => card.cardRef?.rarity <= Rarity.Epic);

    public void GenerateCardCollection()
    {
        for (int i = 0; i < _collections.Length; i++) _collections[i] = cardFoundList.FindAll(card => !_decks[i].Contains(card));
    }

    /// <summary>Puts what lies beside the decks in order. Cards that are equal in it keep theirs.</summary>
    public void SortCardCollection(CardSort sortType)
    {
        cardSort = sortType;
        for (int i = 0; i < _collections.Length; i++) _collections[i] = Sort(_collections[i], sortType);
    }

    /// <summary>Cards still to be found are in their own order where they cost the same.</summary>
    public void SortCardToBeFound(CardSort sortType) =>
        cardNotFoundList = sortType == CardSort.ByElixir ? [.. cardNotFoundList.OrderBy(Mana)] : Sort(cardNotFoundList, sortType);

    /// <summary>Adds copies, or a card that the player has not had before. Copies without room are paid out.</summary>
    public AddedCards AddCards(CardType cardType, int quantity)
    {
        AddedCards added = CardCollection.Add(cardFoundList, cardType, quantity);
        if (added.IsNew)
        {
            for (int i = 0; i < _decks.Length; i++)
                if (!CardCollection.Join(_decks[i], added.Card)) _collections[i].Add(added.Card);
            cardNotFoundList.RemoveAll(card => card.cardType == cardType);
            UpdateAchievement(Achievement.Gatherer, cardFoundList.Count);
            UpdateUnlockCardQuestProgress();
        }
        if (added.GoldConverted > 0) AddGold(added.GoldConverted);
        Tell(AccountPart.Cards);
        return added;
    }

    /// <summary>Raises a card whose gold has been paid and whose experience has been given already.</summary>
    public void UpgradeCard(CardType cardType, RarityLevelReference rarityLevelRef, int goldUsed, int gemUsed)
    {
        if (GetPlayerCardByType(cardType) is not { } card) return;
        card.Upgrade(rarityLevelRef);
        LobbyConnection.Instance.UpgradeCard(cardType, card.currentCardLevel, card.currentCardNumber);
        UpdateUpgradeCardQuestProgress(cardType);
        Tell(AccountPart.Cards);
        LobbyConnection.Instance.WriteServerLog(LogManager.ServerLogType.UPGRADE_CARD, () => new NetObject
        {
            [ServerProperty.CARD_RARITY] = (int)rarityLevelRef.type,
            [ServerProperty.ID] = (int)cardType,
        }.WithPayment(rarityLevelRef.cost, goldUsed, gemUsed));
    }

    private static int Mana(PlayerCard card) => card.cardRef?.manaCost ?? 0;

    private static List<PlayerCard> Sort(List<PlayerCard> cards, CardSort sortType)
    {
        static int Rarity(PlayerCard card) => (int)(card.cardRef?.rarity ?? 0);
        return sortType switch
        {
            CardSort.ByArena => [.. cards.OrderBy(static card => card.cardRef?.unlockArena).ThenBy(Rarity)],
            CardSort.ByElixir => [.. cards.OrderBy(Mana).ThenBy(Rarity)],
            CardSort.ByRarity => [.. cards.OrderBy(Rarity).ThenBy(Mana)],
            _ => cards,
        };
    }
}
