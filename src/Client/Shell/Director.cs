using Wadi.Client.Base;
using Wadi.Client.Battles;
using Wadi.Client.Home;
using Wadi.Client.Lobby;
using Wadi.Client.Platform;
using Wadi.Engine;

namespace Wadi.Client.Shell;

/// <summary>Starts the client and switches its screens.</summary>
public sealed partial class Director : MySingleton<Director>
{
    public SplashScreen splashScreen { get; } = new();
    public GameScreen gameScreen { get; } = new();
    public FightScreen fightScreen { get; } = new();

    private ScreenType currentType = ScreenType.Invalid;
    private BaseScreen? currentScreen;

    public ScreenType GetCurrentScreenType() => currentType;
    public bool IsSplashScreen() => currentType == ScreenType.Splash;
    public bool IsOnGameScreen() => currentType == ScreenType.Game;
    public bool IsOnFightScreen() => currentType == ScreenType.Fight;

    /// <summary>Leaves the current screen for another. The arguments are for the new one.</summary>
    /// <param name="forced">Also when it is the current one, which then begins anew.</param>
    public void SetScreen(ScreenType type, object[]? data = null, bool forced = false)
    {
        if (type == currentType && !forced) return;
        BaseScreen next = type switch
        {
            ScreenType.Splash => splashScreen,
            ScreenType.Game => gameScreen,
            ScreenType.Fight => fightScreen,
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
        Log.Info($"screen: {type}");
        if (currentScreen != null)
        {
            currentScreen.Unload();
            EffectManager.Instance.UnloadEffects();
        }
        (currentType, currentScreen) = (type, next);
        Global.currentScreen = type;
        next.Init(data ?? []);
    }

    protected override void OnCreated()
    {
        Children.Add([splashScreen, gameScreen, fightScreen]);
        LobbyConnection.Instance.Screens = this;
        fightScreen.Leaving += LeaveBattle;
    }

    protected override void OnStarted()
    {
        CommonSettings();
        SetScreen(ScreenType.Splash);
        Application.Scene.Add(new HandleDeviceButtonBack { Name = nameof(HandleDeviceButtonBack) });
    }

    private void CommonSettings()
    {
        LoadFileReferences();
        Global.Init();
        MyPoolManager.Instance.Init();
        SfxManager.Instance.Init();
        ShadowManager.Instance.Init();
        MyAlert.Init();
        AtlasManager.Instance.Init();
        Application.RunsInBackground = true;
    }

    private static void LoadFileReferences()
    {
        ServerConfig.Init();
        MyAdjust.Instance.Init();
    }
}
