using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Platform;

/// <summary>
/// Notes how far each start got and what went wrong, for those who look after the game. For now everything goes into the
/// log of this machine.
/// </summary>
public sealed class LogManager : MySingleton<LogManager>
{
    /// <summary>The steps of a start.</summary>
    public enum LoginState
    {
        SEND_LOBBY_CONNECT, LOBBY_CONNECT_SUC_SEND_LOGIN, LOBBY_LOGIN_SUC, LOBBY_LOGIN_ERROR, START_DOWNLOAD_DATA, DOWNLOAD_DATA_SUC, DOWNLOAD_DATA_FAIL,
        INIT_DATA, INIT_DATA_SUC, MOVE_GAME_SCREEN, MOVE_FIGHT_SCREEN, SHOW_LOADING_GAME_SCREEN, DOWNLOAD_BUNDLE_1, DOWNLOAD_BUNDLE_1_SUC,
        DOWNLOAD_BUNDLE_2, DOWNLOAD_BUNDLE_2_SUC, LOAD_GAME_SCREEN_SUC,
    }

    public const int ENTER_LOADING_SCREEN = 30, LEFT_LOADING_SCREEN_SUCCESSFULLY = 31;

    public void TrackingLogin(LoginState state, string extra)
    {
        if (GameConstants.ENABLE_LOGIN_TRACKING) Log.Info(extra.Length > 0 ? $"{state} {extra}" : state.ToString());
    }

    public void WriteErrorLog(int kind, DateTime time, NetObject data, bool isTrackingData)
    {
        if (GameConstants.ENABLE_LOG) Log.Info($"{(isTrackingData ? "record" : "error")} {kind}: {data}");
    }

    /// <summary>Keeps the steps of a start that stopped on its way.</summary>
    public void WriteLoginTracking() { }

    /// <summary>Sends what the last run has kept.</summary>
    public void SendLog() { }
}
