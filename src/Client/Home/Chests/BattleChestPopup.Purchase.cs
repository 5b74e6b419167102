using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

// Chests for sale: those of the shop, those of offers, and those that a friend is to get. The account pays once the lobby has agreed.
public sealed partial class BattleChestPopup
{
    private static LobbyConnection Lobby => LobbyConnection.Instance;

    internal void EventPurchaseChest()
    {
        Price price = Economy.GetChestPrice(chestData, _shown.Offer);
        if (_shown.Offer?.IsExpired(Now) ?? Economy.IsOneCardTypeChest(_shown.Type))
        {
            HUD.Instance.ShowText(Application.Texts.Get("Offer_Expired"), Rgba.White);
            popupManager.Hide(Popup.BattleChest);
        }
        else if (price.IsGold && Account.gold < price.Gold)
            popupManager.Show(Popup.NotEnoughResource, new MissingMoney(PurchaseType.PURCHASE_CHEST_OFFER, price.Gold, pearls =>
            {
                // Meanwhile it may have ended.
                if (_shown.Offer!.IsExpired(Now)) return false;
                Buy(pearls);
                return true;
            }));
        else if (Account.gem < price.Gems) SayTooFewPearls();
        else if (_shown.Gift is { } friend) SetConfirmSendGiftUI(friend.Name);
        else Buy();
    }

    /// <param name="pearls">What stands in for missing gold.</param>
    private void Buy(int pearls = 0)
    {
        switch (_shown.Offer)
        {
            case null: Lobby.PurchaseChest(chestData); break;
            case { } offer when offer.IsWinStreakOffer() || offer.IsLoseStreakOffer(): Lobby.PurchaseStreakOfferChest(offer); break;
            case { } offer when offer.IsLegendaryBannerOffer(): Lobby.PurchaseLegendaryBannerChest(offer); break;
            case { } offer when offer.IsEpicBannerOffer(): Lobby.PurchaseEpicBannerChestOffer(offer); break;
            case { } offer: Lobby.PurchaseOfferChest(offer, pearls); break;
        }
        popupManager.Hide(Popup.BattleChest);
        popupManager.Hide(Popup.MoreOffersPopup);
    }

    /// <summary>Asks whether that friend is really to have it.</summary>
    private void SetConfirmSendGiftUI(string username)
    {
        grid.Object.Active = btnPurchaseChest.Object.Active = false;
        lblConfirmSendGift.Object.Active = btnSendGift.Object.Active = true;
        lblConfirmSendGift.Text = Application.Texts.Get("Text_Confirm_Send_Gift1", username);
    }

    private void EventConfirmSendGift()
    {
        if (Account.gem < Economy.GetChestPrice(chestData).Gems)
        {
            SayTooFewPearls();
            return;
        }
        Lobby.SendGiftChest(_shown.Gift!.Id, chestData);
        popupManager.Hide(Popup.BattleChest);
    }
}
