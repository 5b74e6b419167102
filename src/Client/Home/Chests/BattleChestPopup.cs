using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Home;

/// <summary>Tells what a chest holds, and lets the player begin to open it, or pay to end the wait.</summary>
public sealed class BattleChestPopup : BasePopup
{
    private readonly PopupFrame _frame = new() { Size = new(480, 430) };
    private readonly Sprite _chest = new() { At = new(-128, 56) };
    private readonly Label lblArena = new("", TextStyles.Note) { At = new(76, 122), Size = new(240, 30) };
    private readonly Label lblGoldValue = Line(72), lblTotalCardNumber = Line(18), lblTimeToUnlock = new("", TextStyles.Strong) { At = new(0, -66), Size = new(400, 34), Fit = LabelFit.Shrink };
    private readonly TextButton btnStartUnlock;
    private readonly PriceButton btnUnlockNow = new("", Money.Pearls, " ") { At = new(0, -142), Size = new(230, 80) };

    private UserChest userChest = null!;

    public BattleChestPopup()
    {
        btnStartUnlock = new TextButton("") { At = new(0, -142), Size = new(260, 80), Clicked = { EventStartUnlockChest } }.Says("Chest_Start");
        btnUnlockNow.Caption.Says("Text_OpenNow");
        btnUnlockNow.Clicked.Add(EventBuyGemsToUnlockChest);
        _frame.Children.Add([
            _chest, lblArena, new Sprite("Coin") { At = new(-4, 72) }.FitInto(new(42)), lblGoldValue,
            new Sprite("Cards") { At = new(-4, 18) }.FitInto(new(46)), lblTotalCardNumber, lblTimeToUnlock, btnStartUnlock, btnUnlockNow,
        ]);
        Children.Add(_frame);
    }

    private static long Now => LobbyConnection.Instance.GetCurrentServerTimeLong();

    /// <summary>Pearls that open the chest at once.</summary>
    private int Price => Economy.ConvertTimeToGem((int)userChest.GetSecondsLeft(Now));

    public override Popup GetPopupType() => Popup.BattleChest;

    public override void Init(GameUIPopupManager popupManager)
    {
        base.Init(popupManager);
        _frame.Close.Clicked.Set(OnCloseEvent);
    }

    public void SetContent(UserChest chest)
    {
        userChest = chest;
        Texts texts = Application.Texts;
        _frame.Title.Label.Text = texts.Get($"{chest.type}_Chest");
        _chest.Source = Utils.GetChestClosedSpriteName(chest.type);
        _chest.FitInto(new(210));
        lblArena.Text = Utils.GetUnlockArenaName(chest.arena) ?? "";
        ChestData? data = ChestData.Get(chest.type, chest.arena);
        lblGoldValue.Text = texts.IsArabic ? $"{data?.goldMax:N0} – {data?.goldMin:N0}" : $"{data?.goldMin:N0} – {data?.goldMax:N0}";
        lblTotalCardNumber.Text = $"x{data?.totalCards}";
        CancelCall(nameof(UpdateUnlockingTimeLeft));
        CallLater(UpdateUnlockingTimeLeft, 0, 0.2f);
        UpdateUnlockingTimeLeft();
    }

    public override void Hide()
    {
        CancelCall(nameof(UpdateUnlockingTimeLeft));
        base.Hide();
    }

    private static Label Line(float y) => new("", TextStyles.Strong) { At = new(34, y), Pivot = Pivot.Left };

    private void UpdateUnlockingTimeLeft()
    {
        if (userChest.GetChestStatus(Now) == UserChest.Status.CAN_OPEN)
        {
            popupManager.Hide(Popup.BattleChest);
            return;
        }
        bool isAnyUnlocking = AccountManager.Instance.HasUnlockingChest();
        btnStartUnlock.Object.Active = !isAnyUnlocking;
        btnUnlockNow.Object.Active = isAnyUnlocking;
        btnUnlockNow.Price.Text = $"{Price:N0}";
        btnUnlockNow.IsTooDear = AccountManager.Instance.gem < Price;
        if (isAnyUnlocking && userChest.startUnlockTime == UserChest.NotStarted) lblTimeToUnlock.Text = Application.Texts.Get("Chest_Another");
        else UIHelper.Instance.ConvertTimeToShortFormat(lblTimeToUnlock, (int)userChest.GetSecondsLeft(Now), 2, hasAgoText: false, showSeconds: true, "");
    }

    private void EventStartUnlockChest()
    {
        LobbyConnection.Instance.UnlockChest(userChest.index);
        AccountManager.Instance.UpdateChestUnlockTime(userChest.index, Now);
        SfxManager.Instance.PlayUISound(UISoundType.UNLOCK_CHEST_START);
        popupManager.Hide(Popup.BattleChest);
    }

    private void EventBuyGemsToUnlockChest()
    {
        int price = Price;
        if (AccountManager.Instance.gem < price)
        {
            HUD.Instance.ShowText(Application.Texts.Get("Text_Not_Enough_Pearls"), Palette.TooDear);
            return;
        }
        AccountManager.Instance.AddGem(-price);
        LobbyConnection.Instance.OpenChest(userChest.type, userChest.index, Now);
        popupManager.Hide(Popup.BattleChest);
        LobbyConnection.Instance.WriteServerLog(LogManager.ServerLogType.OPEN_CHEST_INSTANTLY, () => new()
        {
            [CURRENCY_TYPE] = "PEARL", [PEARL_AMOUNT] = price, [OLD_PEARL] = AccountManager.Instance.gem + price, [NEW_PEARL] = AccountManager.Instance.gem,
        });
    }
}
