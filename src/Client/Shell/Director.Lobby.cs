using Wadi.Client.Lobby;
using Wadi.Engine;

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

    // Battles of every kind are still being built: who is to fight goes home.
    void IScreens.StartTraining() => splashScreen.ShowLoadingGameScreen();
    void IScreens.EnterBattle(NetObject battle)
    {
        if (IsSplashScreen()) splashScreen.ShowLoadingGameScreen();
    }

    void IScreens.ShowReplay(NetObject replay) { }
    void IScreens.LeaveBattle() { }
    void IScreens.EndTraining(NetObject reply) { }
    int? IScreens.FreezeBattle() => null;
    void IScreens.ThawBattle(int frame, double secondsAway) { }
    NetObject IScreens.DescribeBattle() => new() { ["battleId"] = fightScreen.GetBattleId() };
}
