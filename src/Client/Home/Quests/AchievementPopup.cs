using Wadi.Client.Account;
using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>The six achievements, all seen at once.</summary>
public sealed class AchievementPopup : BasePopup
{
    private readonly AchievementPrefab[] rowList = [.. Enumerable.Range(0, (int)Achievement.TOTAL).Select(static i => new AchievementPrefab { At = new(0, 306 - i * 128) })];
    private readonly Knob btnAchievement = new("KnobBlue") { At = new(-266, 428), Size = new(56, 56), Children = { new Sprite("Ranking") { At = new(0, 3) }.FitInto(new(40)) } };

    public AchievementPopup()
    {
        btnAchievement.Clicked.Add(EventClickAchievement);
        frame = new PopupFrame("", RibbonLook.Gold) { At = new(0, -24), Size = new(568, 856), Children = { rowList, btnAchievement } }.Says("Achievements_Title");
    }

    public override Popup GetPopupType() => Popup.Achievement;

    public override void Init(GameUIPopupManager popupManager)
    {
        base.Init(popupManager);
        Parts.Add(new Follows(AccountPart.Achievements, SetContent));
    }

    private void SetContent()
    {
        btnAchievement.Object.Active = MyGooglePlay.Instance.IsThere();
        for (int i = 0; i < rowList.Length; i++) rowList[i].SetContent(AccountManager.Instance.GetAchievement((Achievement)i), popupManager.camera);
    }

    /// <summary>Leads to the device's own list, if need be by way of its sign-in.</summary>
    private static void EventClickAchievement()
    {
        MyGooglePlay service = MyGooglePlay.Instance;
        if (!service.IsConnectedToGooglePlay())
        {
            service.Authenticate(static _ => { });
            return;
        }
        AccountManager.Instance.ReportAchievementGooglePlay();
        service.ShowAchievements();
    }
}
