using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>The home screen itself, and the way into a battle.</summary>
public sealed class HomeFeature : Feature
{
    public override IEnumerable<BasePopup> Popups() => [new ExitGameConfirmPopup(), new FlashTextPanel(), new SelectOpponentPopup()];
    public override IEnumerable<BaseAnimatePopup> LargePopups() => [new SearchOpponentPopup()];

    public override void AddTemplates(Templates templates)
    {
        templates.Add(PoolTemplates.Game + "GameUIManager", Layer.UI, static () => new GameUIManager());
        templates.Add(PoolTemplates.Game + "BattlePage/BattleContent", Layer.ScrollViewPanel, static () => new BattlePage());
        templates.Add(PoolTemplates.Game + "ShopPage/ShopContent", Layer.ScrollViewPanel, static () => new ShopPage());
        templates.Add(PoolTemplates.Game + "CardPage/CardContent", Layer.ScrollViewPanel, static () => new CardPage());
        HomeEffects.AddTo(templates);
    }

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("home", static () => { }),
        ("home/level", static () => GameUIManager.Instance!.topGameUI.topBar.levelTopBarTipbox.Show()),
        ("home/gold", static () => GameUIManager.Instance!.topGameUI.topBar.goldTopBarTipbox.Show()),
        ("home/pearls", static () => GameUIManager.Instance!.topGameUI.topBar.gemsTopBarTipbox.Show()),
        ("home/trophies", static () => GameUIManager.Instance!.Object.GetBelow<BattlePage>()!.trophiesTopBarTipbox.Show()),
        ("home/exit", static () => GameUIPopupManager.Instance.Show(Popup.ExitGameConfirmPopup)),
        ("home/toast", static () => HUD.Instance.ShowText(Application.Current.Texts.Get("Text_Later"), Rgba.White)),
        ("home/flash", static () => GameUIPopupManager.Instance.Show(Popup.FlashTextPanel, Application.Current.Texts.Get("Soon_Clan"))),
        ("home/search", static () =>
        {
            var search = (SearchOpponentPopup)GameUIAnimatePopupManager.Instance.Show(AnimatePopup.SearchOpponent)!;
            search.CheckAndSetEstimateTime(new() { ["wt"] = LobbyConnection.Instance.GetCurrentServerTimeLong() + 45_000 });
            search.UpdateEstimateTimeLeft();
            search.ShowHideAIButton(true);
        }),
        ("home/search/offer", static () =>
        {
            GameUIAnimatePopupManager.Instance.Show(AnimatePopup.SearchOpponent);
            GameUIPopupManager.Instance.Show(Popup.SelectOpponentPopup);
        }),
        ("home/lost", static () =>
        {
            UIHelper.Instance.ShowHideWeakConnection(true);
            UIHelper.Instance.ShowConnectionLostPopup(500, LobbyConnection.Instance.RestartGame);
        }),
        .. new[] { Pages.Shop, Pages.Cards, Pages.Clan, Pages.Tivi }.Select(static page =>
            ($"home/{page}".ToLowerInvariant(), (Action)(() => GameUIManager.Instance!.MoveToPage(page, immediate: true)))),
    ];
}
