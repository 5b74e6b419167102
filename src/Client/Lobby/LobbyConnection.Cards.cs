using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Lobby;

// Cards, decks, the shop and gold. The account has changed already when these are sent; the lobby checks and repeats it.
public sealed partial class LobbyConnection
{
    /// <summary>The shop's cards have run out: fetches those of the new day.</summary>
    public void UpdateCardShop() => Send(ServerCommand.UPDATE_SHOP, null, UpdateCardShopCallback);

    private void UpdateCardShopCallback(NetObject reply)
    {
        if (!Screens.IsOnGameScreen()) return;
        Account.UpdateNewShopCards(reply[SHOP].Objects, reply[NEXT_SHOP].Long);
        // It showed a card of yesterday.
        GameUIPopupManager.Instance.Hide(Popup.ShopCardInfo);
    }

    /// <param name="cost">In gold.</param>
    /// <param name="gemUsed">Gems that stood in for missing gold.</param>
    public void PurchaseCard(CardType cardType, int quantity, int cost, int gemUsed, int goldUsed)
    {
        Send(ServerCommand.PURCHASE_CARD, new() { [ID] = (int)cardType, [PEARL] = gemUsed, [QUANTITY] = quantity });
        WriteServerLog(
            quantity < 2 ? LogManager.ServerLogType.PURCHASE_CARD_SINGLE : LogManager.ServerLogType.PURCHASE_CARD_BULK,
            () => DescribePurchase(cardType, quantity, cost).WithPayment(cost, goldUsed, gemUsed));
    }

    /// <param name="cost">In gems.</param>
    public void PurchaseCardOffer(CardType cardType, int quantity, int cost)
    {
        Send(ServerCommand.PURCHASE_CARD_PACK, new() { [ID] = (int)cardType });
        WriteServerLog(LogManager.ServerLogType.PURCHASE_CARD_OFFER, () => DescribePurchase(cardType, quantity, cost).WithGems(cost));
    }

    /// <param name="cardLevel">The new one.</param>
    /// <param name="cardQuantity">Copies that are left.</param>
    /// <param name="gemUsed">Gems that stood in for missing gold.</param>
    public void UpgradeCard(CardType cardType, int cardLevel, int cardQuantity, int gemUsed) => Send(
        ServerCommand.UPGRADE_CARD, new() { [ID] = (int)cardType, [LEVEL] = cardLevel, [QUANTITY] = cardQuantity, [PEARL] = gemUsed });

    public void ViewedShopOffer() => Send(ServerCommand.VIEWED_SHOP_OFFER);

    public void PurchaseGoldPackage(ShopGoldItemType goldPackage, int gemPrice)
    {
        Send(ServerCommand.PURCHASE_GOLD, new() { [ID] = (int)goldPackage });
        WriteServerLog(LogManager.ServerLogType.PURCHASE_GOLD, () => new NetObject { [ID] = (int)goldPackage }.WithGems(gemPrice));
    }

    /// <summary>The player has looked at a new card.</summary>
    public void ChangeCardStatus(CardType cardType) => Send(ServerCommand.CHANGE_CARD_STATUS, new() { [ID] = (int)cardType });

    /// <summary>Asks who another player is, for the screen that shows it.</summary>
    public void GetUserProfile(long userId, Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_USER_PROFILE, new() { [ID] = userId }, then, refused);

    public void SetDeck(int deckIndex) => Send(ServerCommand.SET_DECK, new() { [ID] = deckIndex });
    public void SetDeckSort(CardSort sortType) => Send(ServerCommand.SET_DECK_SORT, new() { [SORT] = (int)sortType });

    /// <param name="deckArr">Its cards in their order.</param>
    public void UpdateDeck(int deckIndex, int[] deckArr) => Send(ServerCommand.UPDATE_DECK, new() { [ID] = deckIndex, [DECK] = deckArr });

    private static NetObject DescribePurchase(CardType cardType, int quantity, int cost) => new()
    {
        [ID] = (int)cardType, [CARD_RARITY] = (int)(BaseCardReference.Get(cardType)?.rarity ?? 0), [QUANTITY] = quantity, [AMOUNT] = cost,
    };
}
