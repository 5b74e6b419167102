using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>One place for a chest: empty, or with a chest that waits to be opened, is being opened, or is ready.</summary>
public sealed class BattleChestPrefab : Widget
{
    private static readonly Rgba Faded = Rgba.Hex(0xD9A8C8);

    private readonly Alcove background = new(AlcoveLook.Night) { Size = new(136, 146) };
    private readonly Sprite chestIcon = new();
    private readonly Label _above = new("", TextStyles.Number.At(22)) { At = new(0, 45) };
    private readonly Label arenaLabel = new("", TextStyles.Small.At(18).In(Palette.Quiet)) { At = new(0, 45) };
    private readonly Label timeToUnlockLabel = new("", TextStyles.Number.At(25)) { At = new(0, -52) };
    private readonly Label openLabel = new Label("", TextStyles.Button.At(30)) { At = new(0, -52) }.Says("Text_OpenNow");
    private readonly Label emptyLabel = new Label("", TextStyles.Caption.In(Faded)) { At = new(0, -52) }.Says("Text_Empty");
    private readonly PriceButton gemsToOpenNow = new("", Money.Pearls) { At = new(0, -48), Size = new(112, 38) };
    private UserChest? chestData;

    public BattleChestPrefab()
    {
        background.Parts.Add(new Button { Clicked = { OnClickChest } });
        background.Parts.Add(new UIButtonSound());
        gemsToOpenNow.Clicked.Add(OnClickChest);
        background.Children.Add([chestIcon, _above, arenaLabel, timeToUnlockLabel, openLabel, emptyLabel, gemsToOpenNow]);
        Children.Add(background);
    }

    private static long Now => LobbyConnection.Instance.GetCurrentServerTimeLong();

    /// <summary>Shows the chest as it is at this moment.</summary>
    public void Init(UserChest? chest)
    {
        chestData = chest;
        UserChest.Status? status = chest?.GetChestStatus(Now);
        emptyLabel.Object.Active = chest == null;
        openLabel.Object.Active = status == UserChest.Status.CAN_OPEN;
        _above.Object.Active = gemsToOpenNow.Object.Active = status == UserChest.Status.UNLOCKING;
        arenaLabel.Object.Active = timeToUnlockLabel.Object.Active = status == UserChest.Status.CAN_UNLOCK;
        (background.Look, float size) = status switch
        {
            UserChest.Status.CAN_OPEN => (AlcoveLook.Gold, 102f),
            UserChest.Status.UNLOCKING => (AlcoveLook.Teal, 78f),
            UserChest.Status.CAN_UNLOCK => (AlcoveLook.Dusk, 74f),
            _ => (AlcoveLook.Night, 76f),
        };
        SetPicture(chest == null ? "Chest_None" : Utils.GetChestClosedSpriteName(chest.type), size);
        if (status == UserChest.Status.UNLOCKING)
        {
            ShowTime(_above, chest!.GetSecondsLeft(Now));
            gemsToOpenNow.Price.Text = $"{Economy.ConvertTimeToGem((int)chest.GetSecondsLeft(Now)):N0}";
        }
        else if (status == UserChest.Status.CAN_UNLOCK)
        {
            ShowTime(timeToUnlockLabel, chest!.GetSecondsLeft(Now));
            arenaLabel.Text = chest.type == ChestType.Training ? "" : Utils.GetUnlockArenaName(chest.arena) ?? "";
        }
    }

    public void OnClickChest()
    {
        if (chestData is not { } chest) return;
        if (chest.GetChestStatus(Now) == UserChest.Status.CAN_OPEN)
        {
            LobbyConnection.Instance.OpenChest(chest.type, chest.index, Now);
            return;
        }
        if (chest.GetChestStatus(Now) == UserChest.Status.CAN_UNLOCK) SfxManager.Instance.PlayUISound(UISoundType.TAP_LOCKED_CHEST);
        (GameUIPopupManager.Instance.Show(Popup.BattleChest) as BattleChestPopup)?.SetContent(chest);
    }

    private static void ShowTime(Label label, long seconds) =>
        UIHelper.Instance.ConvertTimeToShortFormat(label, (int)seconds, 2, hasAgoText: false, showSeconds: true, "");

    private void SetPicture(string picture, float size)
    {
        // Much of a chest's picture is left free for its lid.
        float whole = size * 1.41f;
        chestIcon.Source = picture;
        chestIcon.FitInto(new(whole));
        chestIcon.At = new(0, 5 + 0.086f * whole);
    }
}
