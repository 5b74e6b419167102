using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Lobby;

// Chests that are bought, earned by buying, or given. Nothing is paid before the lobby has answered, and then what the
// player has agreed to: an offer may be gone by then, and its price with it.
public sealed partial class LobbyConnection
{
    private bool isOpeningBonusChest, isSendingRequestToSendGiftChest, isSendingRequestToOpenGiftChest;

    public void PurchaseChest(ChestData chest) => Buy(ServerCommand.PURCHASE_CHEST, chest.type, Economy.GetChestPrice(chest), 0, reply =>
    {
        Account.AddPurchaseChestCount(chest.type);
        Account.UpdatePurchaseChestQuestProgress();
        OpenChestCallback(reply);
    });

    /// <summary>The chest of the day.</summary>
    /// <param name="gemUsed">Pearls that stand in for missing gold.</param>
    public void PurchaseOfferChest(ShopOffer offer, int gemUsed = 0) => BuyOffer(ServerCommand.PURCHASE_OFFER_CHEST, offer, gemUsed);

    public void PurchaseStreakOfferChest(ShopOffer offer)
    {
        bool isWinStreak = offer.IsWinStreakOffer();
        BuyOffer(isWinStreak ? ServerCommand.PURCHASE_WIN_STREAK : ServerCommand.PURCHASE_LOSE_STREAK, offer);
    }

    public void PurchaseLegendaryBannerChest(ShopOffer offer) => BuyOffer(ServerCommand.PURCHASE_LEGENDARY_BANNER_CHEST, offer);
    public void PurchaseEpicBannerChestOffer(ShopOffer offer) => BuyOffer(ServerCommand.PURCHASE_EPIC_BANNER_CHEST_OFFER, offer);

    /// <summary>The chest that those bought before have earned.</summary>
    public void OpenBonusChest(ChestType chestType)
    {
        if (isOpeningBonusChest) return;
        isOpeningBonusChest = true;
        Send(ServerCommand.OPEN_BONUS_CHEST, new() { [ID] = (int)chestType }, reply =>
        {
            isOpeningBonusChest = false;
            Account.OnOpenedBonusChest(chestType);
            Reveal(chestType);
            OpenChestCallback(reply, isBonusChest: true);
            WriteServerLog(LogManager.ServerLogType.CLAIM_BONUS_CHEST, () => new() { [TIME] = GetCurrentServerTimeLong(), [ID] = (int)chestType });
        }, refusal =>
        {
            isOpeningBonusChest = false;
            TakeBack(refusal);
        });
    }

    /// <summary>Buys a chest for somebody else. What it costs goes by the arena where they are.</summary>
    public void SendGiftChest(long friendID, ChestData chest)
    {
        if (isSendingRequestToSendGiftChest) return;
        isSendingRequestToSendGiftChest = true;
        Send(ServerCommand.SEND_GIFT_CHEST, new() { [ID] = friendID, [CHEST_ID] = (int)chest.type }, reply =>
        {
            isSendingRequestToSendGiftChest = false;
            // They may have moved on meanwhile.
            int arena = reply[ARENA].Int;
            Account.AddGem(-Economy.GetChestPrice(ChestData.Get(chest.type, arena) ?? chest).Gems);
            Account.AddPurchaseChestCount(chest.type);
            Account.UpdatePurchaseChestQuestProgress();
            Say("Text_Your_Gift_Has_Been_Sent", Rgba.White);
            WriteServerLog(LogManager.ServerLogType.SEND_GIFT_CHEST, () => new() { [TIME] = GetCurrentServerTimeLong(), [ID] = (int)chest.type, [ARENA] = arena });
        }, refusal =>
        {
            isSendingRequestToSendGiftChest = false;
            TakeBack(refusal);
        });
    }

    /// <summary>Opens a chest that somebody has sent.</summary>
    public void OpenGiftChest(long messageID, ChestType chestType)
    {
        if (isSendingRequestToOpenGiftChest) return;
        isSendingRequestToOpenGiftChest = true;
        Send(ServerCommand.OPEN_GIFT_CHEST, new() { [ID] = messageID }, reply =>
        {
            isSendingRequestToOpenGiftChest = false;
            Account.OnOpenedGiftChest(reply[MESSAGE_ID].Long);
            OpenChestCallback(reply, isFromOffer: true);
            WriteServerLog(LogManager.ServerLogType.CLAIM_GIFT_CHEST, () => new() { [TIME] = GetCurrentServerTimeLong(), [ID] = reply[ID].Int });
        }, refusal =>
        {
            isSendingRequestToOpenGiftChest = false;
            RefuseChest(refusal);
        });
        GameUIPopupManager.Instance.Hide(Popup.ActivityLog);
        Reveal(chestType);
    }

    private static void Reveal(ChestType type) => GameUIAnimatePopupManager.Instance.Show(AnimatePopup.OpenChest, new ChestToReveal(type));

    private void BuyOffer(string command, ShopOffer offer, int gemUsed = 0)
    {
        var type = (ChestType)offer.itemType;
        if (ChestData.Get(type, offer.arena) is not { } chest) return;
        Buy(command, type, Economy.GetChestPrice(chest, offer), gemUsed, reply =>
        {
            Account.EventPurchasedShopOffer(offer.offerType, offer.itemType);
            Account.UpdatePurchaseOfferQuestProgress();
            Account.UpdatePurchaseChestQuestProgress();
            OpenChestCallback(reply, isStreakOfferChest: offer.IsWinStreakOffer() || offer.IsLoseStreakOffer());
            RecordOffer(offer);
        });
    }

    /// <param name="bought">Books all but the price.</param>
    private void Buy(string command, ChestType type, Price price, int gemUsed, Action<NetObject> bought)
    {
        // More may come in until the answer does; the lobby has only what is there now.
        int gold = gemUsed > 0 ? Math.Min(Account.gold, price.Gold) : price.Gold;
        Send(command, new() { [ID] = (int)type, [PEARL] = gemUsed }, reply =>
        {
            if (gold > 0) Account.AddGold(-gold);
            if (price.Gems + gemUsed > 0) Account.AddGem(-price.Gems - gemUsed);
            bought(reply);
        }, RefuseChest);
        Reveal(type);
    }

    /// <summary>The chest that is about to open stays shut.</summary>
    private void RefuseChest(NetObject refusal)
    {
        GameUIAnimatePopupManager.Instance.Hide(AnimatePopup.OpenChest);
        TakeBack(refusal);
    }

    private void RecordOffer(ShopOffer offer)
    {
        LogManager.ServerLogType? kind = offer.offerType switch
        {
            ShopOffer.OfferType.WIN_STREAK => LogManager.ServerLogType.PURCHASE_WINNING_STREAK_CHEST,
            ShopOffer.OfferType.LOSE_STREAK => LogManager.ServerLogType.PURCHASE_LOSING_STREAK_CHEST,
            ShopOffer.OfferType.LEGENDARY_BANNER_OFFER => LogManager.ServerLogType.PURCHASE_LEGENDARY_BANNER,
            ShopOffer.OfferType.EPIC_BANNER_OFFER => LogManager.ServerLogType.PURCHASE_EPIC_BANNER,
            _ => null,
        };
        if (kind is not { } type) return;
        WriteServerLog(type, () =>
        {
            var record = new NetObject { [TIME] = GetCurrentServerTimeLong() };
            if (offer.featuredCard != 0) record[CARD_ID] = (int)offer.featuredCard;
            if (offer.IsLegendaryBannerOffer()) record[ARENA] = (int)Account.arena;
            return record;
        });
    }
}
