using System.Diagnostics;
using Wadi.Client.Home;
using Wadi.Client.Lobby;
using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Shell;

/// <summary>
/// Every screen and popup of the client by name, opened in a known state so that a picture can be taken of it. A new one gets
/// its line here on the day it is born.
/// </summary>
public static partial class Shots
{
    public static IReadOnlyDictionary<string, Action<Application>> All { get; } = Collect();

    private static Dictionary<string, Action<Application>> Collect()
    {
        var shots = new Dictionary<string, Action<Application>>
        {
            ["splash"] = static application => ClientScene.Open(application),
            ["splash/language"] = static application =>
            {
                ClientScene.Open(application);
                Run(application, static director => director.splashScreen.ShouldFadeOutLogo());
                LobbyConnection.Instance.StopRoutines();
                Director.Instance.splashScreen.ShowChooseLanguagePopup();
            },
            ["splash/lost"] = AtSplash(static () => UIHelper.Instance.ShowConnectionLostPopup(500, LobbyConnection.Instance.RestartGame)),
            ["splash/alert"] = AtSplash(static () => MyAlert.ShowAlert(Say("Text_Maintain_Title"), Say("Text_Maintain_Content"), [Say("Text_Ok")], static _ => { })),
            ["loading"] = static application =>
            {
                ClientScene.Open(application);
                Run(application, static director => LoadingScreen.Instance.IsLoading);
            },
            ["home"] = AtHome(static () => { }),
            ["home/exit"] = AtHome(static () => GameUIPopupManager.Instance.Show(Popup.ExitGameConfirmPopup)),
            ["home/toast"] = AtHome(BattlePage.SayLater),
            ["home/flash"] = AtHome(static () =>
            {
                var panel = (FlashTextPanel)GameUIPopupManager.Instance.Show(Popup.FlashTextPanel)!;
                panel.SetContent(Say("Soon_Clan"));
            }),
            ["home/search"] = AtHome(static () =>
            {
                var search = (SearchOpponentPopup)GameUIAnimatePopupManager.Instance.Show(AnimatePopup.SearchOpponent)!;
                search.CheckAndSetEstimateTime(new() { ["wt"] = LobbyConnection.Instance.GetCurrentServerTimeLong() + 45_000 });
                search.UpdateEstimateTimeLeft();
                search.ShowHideAIButton(true);
            }),
            ["home/search/offer"] = AtHome(static () =>
            {
                GameUIAnimatePopupManager.Instance.Show(AnimatePopup.SearchOpponent);
                GameUIPopupManager.Instance.Show(Popup.SelectOpponentPopup);
            }),
            ["home/slot"] = AtHome(static () => GameUIManager.Instance!.contentGameUI.battlePage!.GetChestSlot(1).OnClickChest()),
            ["home/chest"] = AtHome(static () => LobbyConnection.Instance.OpenChest(ChestType.Free, -1, -1)),
            ["home/lost"] = AtHome(static () =>
            {
                UIHelper.Instance.ShowHideWeakConnection(true);
                UIHelper.Instance.ShowConnectionLostPopup(500, LobbyConnection.Instance.RestartGame);
            }),
        };
        foreach (Pages page in (Pages[])[Pages.Shop, Pages.Cards, Pages.Clan, Pages.Tivi])
            shots.Add($"home/{page}".ToLowerInvariant(), AtHome(() => GameUIManager.Instance!.MoveToPage(page, immediate: true)));
        foreach ((string name, Action<Application> open) in Battles.Concat(Lessons)) shots.Add(name, open);
        return shots;
    }

    private static string Say(string key) => Application.Current.Texts.Get(key);

    /// <summary>Something keeps the player from getting further than the logo.</summary>
    private static Action<Application> AtSplash(Action then) => application =>
    {
        ClientScene.Open(application);
        Pass(application, seconds: 1.5f);
        LobbyConnection.Instance.StopRoutines();
        then();
    };

    /// <summary>Goes all the way from the logo to the home screen, and on from there.</summary>
    private static Action<Application> AtHome(Action then) => application =>
    {
        ClientScene.Open(application);
        Run(application, static director => director.IsOnGameScreen() && !LoadingScreen.Instance.IsShowing());
        then();
    };

    /// <summary>Lets the game live in quick motion until it has got somewhere. Its time stands still while something is being loaded.</summary>
    private static void Run(Application application, Func<Director, bool> isThere)
    {
        long start = Stopwatch.GetTimestamp();
        application.Frame(1 / 60.0);
        while (!isThere(Director.Instance))
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The game does not get there.");
            bool isLoading = application.Assets.IsLoading || LobbyConnection.Instance.IsWaiting;
            if (isLoading) Thread.Sleep(1);
            application.Frame(isLoading ? 0 : 1 / 60.0);
        }
    }
}
