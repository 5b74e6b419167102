using Wadi.Client.Base;
using Wadi.Client.Home;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Social;

/// <summary>Clans and their chest.</summary>
public sealed class ClanFeature : Feature
{
    public override IEnumerable<BasePopup> Popups() =>
    [
        new ClanInfoPopup(), new ClanSettingsPopup(), new ClanLeaderMessagePopup(), new ChangeClanRolePopup(), new LeaveClanConfirmPopup(), new RequestJoinClanPopup(),
        new SelectClanIconPopup(), new SelectClanLocationPopup(),
    ];

    public override void AddTemplates(Templates templates) =>
        templates.Add(PoolTemplates.Game + "ClanPage/MainClanPanel", Layer.ScrollViewPanel, static () => new MainClanPage());

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("clan/new", static () => Visit(static page => page.ShowCreateClan())),
        ("clan/search", static () => Visit(static page => page.ShowSearch())),
        ("clan/symbols", static () => GameUIPopupManager.Instance.Show(Popup.SelectClanIcon, new SymbolToChoose(29, static _ => { }))),
        ("clan/countries", static () => GameUIPopupManager.Instance.Show(Popup.SelectClanLocation, new LocationToChoose("SA", true, static _ => { }))),
        ("clan/role", static () => GameUIPopupManager.Instance.Show(Popup.ChangeClanRolePopup, new RoleToChange(ClanRoleAction.PROMOTE_COLEADER, 5, Example("Karim", "كريم")))),
        ("clan/role/down", static () => GameUIPopupManager.Instance.Show(Popup.ChangeClanRolePopup, new RoleToChange(ClanRoleAction.DEMOTE_MEMBER, 5, Example("Karim", "كريم")))),
        ("clan/role/away", static () => GameUIPopupManager.Instance.Show(Popup.ChangeClanRolePopup, new RoleToChange(ClanRoleAction.KICKOUT, 5, Example("Yusuf", "يوسف")))),
        ("clan/leave", static () => GameUIPopupManager.Instance.Show(Popup.LeaveClanConfirmPopup)),
        ("clan/ask", static () => GameUIPopupManager.Instance.Show(Popup.RequestJoinClanPopup, new ClanToAsk(9, Example("Oasis Falcons", "صقور الواحة"), 29))),
        ("clan/settings", static () => GameUIPopupManager.Instance.Show(Popup.ClanSettingsPopup)),
        ("clan/mail", static () => GameUIPopupManager.Instance.Show(Popup.ClanLeaderMessagePopup)),
    ];

    private static void Visit(Action<MainClanPage> open)
    {
        GameUIManager.Instance!.MoveToPage(Pages.Clan, immediate: true);
        open((MainClanPage)GameUIManager.Instance.contentGameUI.clanPage!);
    }

    private static string Example(string english, string arabic) => Application.Current.Texts.IsArabic ? arabic : english;
}
