using Wadi.Client.Account;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

// What on the page follows the lobby's clock and whatever happens to the account: the chests, and the numbers of news.
public sealed partial class BattlePage
{
    private readonly ChestButton _freeChest = new("Chest_Free_Mini", "Text_FreeChest") { At = new(-142, 318) };
    private readonly ChestButton _crownChest = new("Crown", "Text_CrownChest", GameConstants.CROWN_NEED_FOR_CROWN_CHEST) { At = new(142, 318) };
    private readonly BattleChestPanel battleChestPanel = new() { At = new(0, 198) };

    public BattleChestPrefab GetChestSlot(int index) => battleChestPanel.GetChestSlot(index);

    public override void Hide()
    {
        base.Hide();
        CancelCall(nameof(UpdateTime));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _freeChest.Clicked.Add(OnClickButtonFreeChest);
        _crownChest.Clicked.Add(OnClickButtonCrownChest);
    }

    private void UpdateTime()
    {
        AccountManager account = AccountManager.Instance;
        long now = LobbyConnection.Instance.GetCurrentServerTimeLong();
        long untilFree = Economy.GetSecondsToFreeChest(account.freeChestTime, now);
        if (untilFree > 0) _freeChest.ShowTime(untilFree);
        else _freeChest.ShowReady();

        long untilCrowns = Economy.GetSecondsToCrowns(account.crownChestTime, now);
        if (untilCrowns > 0) _crownChest.ShowTime(untilCrowns);
        else if (Economy.IsCrownChestReady(account.crownChestTime, account.crownChestNumb, now)) _crownChest.ShowReady();
        else _crownChest.ShowProgress(account.crownChestNumb);
        battleChestPanel.UpdateChestUI();

        ShowNews("Mail", account.newMessageCount);
        ShowNews("Achievements", account.GetNumbClaimableAchievement());
        ShowNews("Quests", account.GetCountDailyQuestNotif());
        foreach (string shortcut in (string[])["Ranking", "Chat", "Training"]) ShowNews(shortcut, 0);
    }

    private void OnClickButtonFreeChest()
    {
        if (Economy.IsFreeChestReady(AccountManager.Instance.freeChestTime, LobbyConnection.Instance.GetCurrentServerTimeLong())) LobbyConnection.Instance.OpenFreeChest();
        else HUD.Instance.ShowText(Application.Texts.Get("Text_Free_Chest_Message"), Rgba.White);
    }

    private void OnClickButtonCrownChest()
    {
        AccountManager account = AccountManager.Instance;
        long now = LobbyConnection.Instance.GetCurrentServerTimeLong();
        if (Economy.IsCrownChestReady(account.crownChestTime, account.crownChestNumb, now)) LobbyConnection.Instance.OpenCrownChest();
        else if (Economy.GetSecondsToCrowns(account.crownChestTime, now) > 0)
            HUD.Instance.ShowText(Application.Texts.Get("Text_Crown_Chest_Cooldown_Time", GameConstants.CROWN_CHEST_MINUTES / 60), Rgba.White);
        else HUD.Instance.ShowText(Application.Texts.Get("Text_Crown_Chest_Message"), Rgba.White);
    }
}
