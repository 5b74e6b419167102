using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Home;
using Wadi.Client.Lobby;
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
        ("clan", static () => Visit(static _ => { })),
        ("clan/won", static () =>
        {
            AccountManager.Instance.SetPlayerClanChestLastSeasonInfo(new ClanChestInfo { tribeChest_Status = TribeChestStatus.FINISHED, tribeChest_Level = 8 }.Write());
            Visit(static _ => { });
        }),
        ("clan/others", static () => Visit(static page => page.ShowSearch())),
        ("clan/join", static () => VisitWithoutClan(static _ => { })),
        ("clan/new", static () => VisitWithoutClan(static page => page.ShowCreateClan())),
        ("clan/founded", static () =>
        {
            LobbyConnection.Instance.LeaveClan();
            Visit(static _ => { });
            Application.Current.Pass(3);
            AccountManager.Instance.CreateClan(Example("Amber Winds", "رياح العنبر"), "", ClanPolicy.PUBLIC, 18, 0, "SA");
        }),
        ("clan/search", static () => VisitWithoutClan(static page => page.ShowSearch())),
        ("clan/locked", static () =>
        {
            AccountManager.Instance.level = 1;
            VisitWithoutClan(static _ => { });
        }),
        ("clan/info", static () => ShowClan(AccountManager.Instance.clanInfo!.clanId, showsChest: false)),
        ("clan/info/chest", static () => ShowClan(AccountManager.Instance.clanInfo!.clanId, showsChest: true)),
        ("clan/info/other", static () =>
        {
            long other = AccountManager.Instance.clanInfo!.clanId + 1;
            AccountManager.Instance.SetPlayerClanInfo(null, isInit: false);
            ShowClan(other, showsChest: false);
        }),
        ("clan/symbols", static () => GameUIPopupManager.Instance.Show(Popup.SelectClanIcon, new SymbolToChoose(29, static _ => { }))),
        ("clan/countries", static () => GameUIPopupManager.Instance.Show(Popup.SelectClanLocation, new LocationToChoose("SA", true, static _ => { }))),
        ("clan/role", static () => GameUIPopupManager.Instance.Show(Popup.ChangeClanRolePopup, new RoleToChange(ClanRoleAction.PROMOTE_COLEADER, 5, Example("Karim", "كريم")))),
        ("clan/role/leader", static () => GameUIPopupManager.Instance.Show(Popup.ChangeClanRolePopup, new RoleToChange(ClanRoleAction.PROMOTE_LEADER, 5, Example("Karim", "كريم")))),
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
        GameUIManager.Instance.topGameUI.topBar.Fadeout(0);
        open((MainClanPage)GameUIManager.Instance.contentGameUI.clanPage!);
    }

    private static void VisitWithoutClan(Action<MainClanPage> open)
    {
        AccountManager.Instance.SetPlayerClanInfo(null, isInit: false);
        Visit(open);
    }

    private static void ShowClan(long id, bool showsChest) => GameUIPopupManager.Instance.Show(Popup.ClanInfo, new ClanToShow(id, ShowsChest: showsChest));

    private static string Example(string english, string arabic) => Application.Current.Texts.IsArabic ? arabic : english;
}
