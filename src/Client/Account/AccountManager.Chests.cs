using Wadi.Rules;

namespace Wadi.Client.Account;

// The places for chests, and what leads to the chests that have none.
public sealed partial class AccountManager
{
    private UserChest?[] chests = new UserChest?[GameConstants.MAX_PLAYER_CHEST];

    /// <summary>When the last free chest was taken, and the last crown chest opened.</summary>
    public long freeChestTime { get; private set; }
    public long crownChestTime { get; private set; }

    /// <summary>Crowns towards the next crown chest.</summary>
    public int crownChestNumb { get; private set; }
    public PurchasedChestCount? purchasedChestCount { get; private set; }

    /// <summary>Gifts that wait in the inbox.</summary>
    public int giftChestCount => CountMessages(InboxMessageTypeEnum.CHEST_GIFT);

    public UserChest? GetChest(int index) => chests.ElementAtOrDefault(index);
    public UserChest? GetUnlockingChest() => Array.Find(chests, chest => chest?.GetChestStatus(Now) == UserChest.Status.UNLOCKING);
    public bool HasUnlockingChest() => GetUnlockingChest() != null;
    public bool IsFullChest() => !chests.Contains(null);
    public bool HasAtLeast1Chest() => chests.Any(static chest => chest != null);

    public void RemoveChest(int index)
    {
        if (GetChest(index) == null) return;
        chests[index] = null;
        Tell(AccountPart.Chests);
    }

    public void UpdateChestUnlockTime(int index, long unlockTime)
    {
        if (GetChest(index) is not { } chest) return;
        chest.startUnlockTime = unlockTime;
        Tell(AccountPart.Chests);
    }

    public void SetFreeChestTime(long t)
    {
        freeChestTime = t;
        Tell(AccountPart.FreeChest);
    }

    public void SetCrownChestTime(long t)
    {
        crownChestTime = t;
        Tell(AccountPart.CrownChest);
    }

    public int GetCrownChestNumb() => crownChestNumb;

    public void SetCrownChestNumb(int n)
    {
        crownChestNumb = n;
        Tell(AccountPart.CrownChest);
    }

    public bool CanEarnCrownForCrownChest() => Economy.CanEarnCrown(crownChestTime, crownChestNumb, Now);

    /// <summary>Five chests bought earn another of their kind.</summary>
    public void AddPurchaseChestCount(ChestType chestType)
    {
        (purchasedChestCount ??= new()).AddPurchaseChestCount(chestType);
        Tell(AccountPart.PurchasedChests);
    }

    public void OnOpenedBonusChest(ChestType chestType)
    {
        purchasedChestCount?.TakeEarnedChest(chestType);
        Tell(AccountPart.PurchasedChests);
    }

    /// <summary>The mail that it came with is done with.</summary>
    public void OnOpenedGiftChest(long messageId)
    {
        RemoveInboxMessage(messageId);
        Tell(AccountPart.Inbox);
    }

    public int GetPurchestChestCount(ChestType chestType) => purchasedChestCount?.GetPurchestChestCount(chestType) ?? 0;
    public bool Have6thFreeGiftChest() => purchasedChestCount?.HasEarnedChest() ?? false;
    public bool HaveGiftChest() => giftChestCount > 0;
}
