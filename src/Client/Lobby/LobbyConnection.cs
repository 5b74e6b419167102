using Wadi.Client.Base;
using Wadi.Client.Platform;
using Wadi.Client.Shell;
using Wadi.Client.Ui;
using Wadi.Engine;
using static Wadi.Client.Platform.LogManager.LoginState;

namespace Wadi.Client.Lobby;

/// <summary>
/// The line to the lobby. There is no lobby yet: it answers itself like one that knows the player, and offers the tables
/// that come with the game for download.
/// </summary>
public sealed partial class LobbyConnection : MySingleton<LobbyConnection>
{
    private const int BadBundle = 506;

    private long serverTimeMilliseconds;
    private double lastGetServerTime;

    public bool IsLoggedIn { get; private set; }

    /// <summary>Begins a session; the splash screen goes on showing its logo meanwhile.</summary>
    public void Init()
    {
        Disconnect();
        Track(SEND_LOBBY_CONNECT);
        CallLater(OnConnected, 0);
    }

    public long GetCurrentServerTimeLong() => serverTimeMilliseconds + (long)((Clock.RealTime - lastGetServerTime) * 1000);
    public DateTime GetCurrentServerTime() => Utils.ConvertMillisecondsToTime(GetCurrentServerTimeLong());

    /// <summary>Tells the lobby that the player is still here.</summary>
    public void Ping() { }
    public void GetGameServiceId() { }
    public void LoadGameService(string gameServiceId) { }

    /// <summary>Begins anew from the logo.</summary>
    public void RestartGame()
    {
        Clock.Scale = 1;
        Disconnect();
        Director.Instance.SetScreen(ScreenType.Splash, forced: true);
    }

    protected override void OnQuit() => Disconnect();

    private void OnConnected()
    {
        Track(LOBBY_CONNECT_SUC_SEND_LOGIN, "True False");
        CallLater(OnLogin, 0);
    }

    private void OnLogin()
    {
        (serverTimeMilliseconds, lastGetServerTime) = (Utils.ConvertTimeToMillseconds(DateTime.UtcNow), Clock.RealTime);
        Track(LOBBY_LOGIN_SUC, "0");
        if (KeyChainManager.GetFromKeyChain("language") is { Length: > 0 } language) Application.Texts.Language = language;
        StartRoutine(ShowFakeLoadingScreen());
        StartRoutine(StartDownloadDataFiles());
    }

    private void HandleConnectionLost(int errorCode)
    {
        Log.Error($"connection lost: {errorCode}");
        Disconnect();
        UIHelper.Instance.ShowConnectionLostPopup(errorCode);
    }

    private void Disconnect()
    {
        StopRoutines();
        CancelCalls();
        IsLoggedIn = IsDownloading = false;
    }

    private static void Track(LogManager.LoginState state, string extra = "") => LogManager.Instance.TrackingLogin(state, extra);
}
