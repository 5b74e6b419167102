using Wadi.Client.Base;
using Wadi.Client.Battles;
using Wadi.Client.Home;
using Wadi.Client.Lobby;
using Wadi.Client.Social;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Shell;

/// <summary>Puts the client together: everything else begins with its <see cref="Director"/> in the first frame.</summary>
public static class ClientScene
{
    public static Director Open(Application application)
    {
        Global.Init();
        // Small pictures of the game show no more than the coarser sheets have.
        application.Atlases.Quality = Global.isRetina && application.Screen.Density >= 1 ? PictureQuality.Full : PictureQuality.Half;
        // What the first screens are made of; all other sheets come later.
        application.Atlases.Load("pictures/title");
        application.Atlases.Load("pictures/kit");
        AddTemplates(application.Templates);
        return application.Scene.Add(new Director { Name = nameof(Director) });
    }

    /// <summary>The objects that are taken from pools, by the paths under which screens ask for them.</summary>
    private static void AddTemplates(Templates templates)
    {
        templates.Add(PoolTemplates.Game + "GameUIManager", Layer.UI, static () => new GameUIManager());
        templates.Add(PoolTemplates.Game + "GameUIPopupManager", Layer.Popup, static () => new GameUIPopupManager(
            new ExitGameConfirmPopup(),
            new FlashTextPanel(),
            new BattleChestPopup(),
            new SelectOpponentPopup()));
        templates.Add(PoolTemplates.Game + "GameUIAnimatePopupManager", Layer.UI, static () => new GameUIAnimatePopupManager(
            new OpenChestPopup(),
            new SearchOpponentPopup()));
        templates.Add(PoolTemplates.Game + "BattlePage/BattleContent", Layer.ScrollViewPanel, static () => new BattlePage());
        templates.Add(PoolTemplates.Game + "ShopPage/ShopContent", Layer.ScrollViewPanel, static () => new ShopPage());
        templates.Add(PoolTemplates.Game + "CardPage/CardContent", Layer.ScrollViewPanel, static () => new CardPage());
        templates.Add(PoolTemplates.Game + "ClanPage/MainClanPanel", Layer.ScrollViewPanel, static () => new MainClanPage());
        templates.Add(PoolTemplates.Game + "TiviPage/TiviContent", Layer.ScrollViewPanel, static () => new TiviPage());
        templates.Add(PoolTemplates.Fight + "UI/FightUIManager", Layer.FightUI, static () => new FightUIManager());
        templates.Add(PoolTemplates.Fight + "FightUIPopupManager", Layer.Popup, static () => new FightUIPopupManager(new LeaveBattleConfirmPopup()));
        HomeEffects.AddTo(templates);
        FightEffects.AddTo(templates);
    }
}
