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

    /// <summary>What can go wrong.</summary>
    public enum Type
    {
        GENERAL = 0, CONNECTION_LOST = 1, ADJUST_LOG = 3, PING_SERVER_LOG = 4, WRONG_BATTLE_RESULT = 5, MINIMIZE_GAME = 6,
        WRONG_BATTLE_RESULT_WHEN_MINIMIZE = 7, LOGIN_TRACKING = 8,
    }

    /// <summary>What players do, for whoever balances the game.</summary>
    public enum ServerLogType
    {
        NONE = 0, TUTORIAL_BATTLE_LOS = 1, CHEST_CYCLE_FINISHED = 2, CHEST_DROPPED_OPENED = 3, TRIBE_CHANGED_NAME = 4, GLOBAL_CHAT_MESSAGE_SENT = 5,
        PURCHASE_CARD_SINGLE = 6, PURCHASE_CARD_BULK = 7, PURCHASE_GOLD = 8, PURCHASE_CHEST = 9, USER_CHANGED_NAME = 10, REPLAY_SHARED = 11,
        AI_BATTLE_DRAW = 12, AI_BATTLE_LOSS_1 = 13, AI_BATTLE_LOSS_2 = 14, AI_BATTLE_LOSS_3 = 15, AI_BATTLE_WIN_1 = 16, AI_BATTLE_WIN_2 = 17,
        AI_BATTLE_WIN_3 = 18, SUPER_MAGICAL_CHEST = 19, UPGRADE_CARD = 20, OPEN_CHEST_INSTANTLY = 21, AI_BATTLE_REJECTED = 22,
        FRIENDLY_BATTLE_DRAW = 23, BATTLE_SEARCH_OPPONENT = 24, BATTLE_MATCH_OPPONENT = 25, BATTLE_WAIT_TIME = 26, BATTLE_CANCELLATION = 27,
        DONATION_HISTORY = 28, MATCHMAKING_AI_PLAYER_ACCEPTED = 29, ENTER_LOADING_SCREEN = 30, LEFT_LOADING_SCREEN_SUCCESSFULLY = 31, NEW_USER = 32,
        OPEN_CROWN_FREE_CHEST = 33, REQUEST_CARD = 34, PEARL_GAIN = 35, NON_SUPPORTED_DEVICE = 36, PURCHASE_CARD_OFFER = 37,
        GAME_SESSION_LENGTH = 44, CLICK_CHEST_OFFER = 46, CLICK_CARD_OFFER = 47, PURCHASE_LOSING_STREAK_CHEST = 55,
        PURCHASE_WINNING_STREAK_CHEST = 56, CLAIM_BONUS_CHEST = 57, PURCHASE_LEGENDARY_BANNER = 58, SEND_GIFT_CHEST = 59, CLAIM_GIFT_CHEST = 60,
        CLICK_LEGENDARY_BANNER = 61, WINNING_STREAK_CHEST_APPEARED = 62, LOSING_STREAK_CHEST_APPEARED = 63, PURCHASE_EPIC_BANNER = 64,
    }

    /// <summary>What has brought a player pearls.</summary>
    public enum ActionType { NONE = 0, CLAIM_ACHIEVEMENT = 2, OPEN_CHEST = 3 }

    public void TrackingLogin(LoginState state, string extra)
    {
        if (GameConstants.ENABLE_LOGIN_TRACKING) Log.Info(extra.Length > 0 ? $"{state} {extra}" : state.ToString());
    }

    public void WriteErrorLog(Type type, DateTime time, string dataContent) => WriteErrorLog(type, time, new NetObject { ["error"] = dataContent });
    public void WriteErrorLog(Type type, DateTime time, NetObject data) => Write("error", (int)type, time, data);
    public void WriteServerLog(ServerLogType type, DateTime time, NetObject data) => Write("record", (int)type, time, data);

    /// <summary>Keeps the steps of a start that stopped on its way.</summary>
    public void WriteLoginTracking() { }

    /// <summary>This start has come to its end, or to one that is nobody's fault.</summary>
    public void ClearLoginTracking() { }

    /// <summary>Sends what the last run has kept.</summary>
    public void SendLog() { }

    private static void Write(string kind, int type, DateTime time, NetObject data)
    {
        if (GameConstants.ENABLE_LOG) Log.Info($"{kind} {type} {time:yyyy/MM/dd HH:mm:ss} {data}");
    }
}
