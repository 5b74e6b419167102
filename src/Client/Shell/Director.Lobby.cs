using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Shell;

// Where the lobby sends the player.
public sealed partial class Director : IScreens
{
    string IScreens.CurrentName => currentType.ToString();
    bool IScreens.ShouldFadeOutLogo() => splashScreen.ShouldFadeOutLogo();
    bool IScreens.HasFinishedLogo() => splashScreen.finishedLogoAnimation;
    void IScreens.FadeOutLogo() => splashScreen.FadeOutLogo();
    void IScreens.ShowFakeLoadingScreen() => LoadingScreen.Instance.ShowFakeLoadingScreen();
    void IScreens.ShowHome() => splashScreen.ShowLoadingGameScreen();
    void IScreens.ShowLanguageChoice() => splashScreen.ShowChooseLanguagePopup();
    void IScreens.Restart() => SetScreen(ScreenType.Splash, forced: true);

    void IScreens.PrepareBattle(Action then) => LoadingScreen.Instance.LoadPoolFightScreenObjects(then);

    /// <summary>From the home screen, or from the logo on the very first day.</summary>
    void IScreens.StartTraining()
    {
        // Whoever can't fight is at least at home.
        if (!EventBattleTraining(currentType, Arena.TrainingCamp) && IsSplashScreen()) splashScreen.ShowLoadingGameScreen();
    }

    // Battles through the server are still being built: who is to fight goes home.
    void IScreens.EnterBattle(NetObject battle) => GoHomeInstead();

    void IScreens.ShowReplay(NetObject replay) => EventReplay(replay, forced: false);
    void IScreens.LeaveBattle()
    {
        if (IsOnFightScreen()) fightScreen.StartMoveToGameScreen();
    }

    void IScreens.EndTraining(NetObject reply) => fightScreen.EndTutorialBattle(reply);
    int? IScreens.FreezeBattle() => null;
    void IScreens.ThawBattle(int frame, double secondsAway) { }

    private void GoHomeInstead()
    {
        if (IsSplashScreen()) splashScreen.ShowLoadingGameScreen();
        else HUD.Instance.ShowText(Application.Texts.Get("Text_Later"), Rgba.White);
    }

    NetObject IScreens.DescribeBattle() => new() { ["battleId"] = fightScreen.GetBattleId() };
}
