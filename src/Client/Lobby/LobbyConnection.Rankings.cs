using Wadi.Client.Base;
using Wadi.Client.Platform;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Lobby;

// Rankings and the replay channel, which answer to the screen that asks, and what the lobby keeps about the device.
public sealed partial class LobbyConnection
{
    public void GetUserLeaderboardLocal(Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_TOP_USER, new() { [LOCATION] = Account.countryCode }, then, refused);

    public void GetUserLeaderboardGlobal(Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_TOP_USER, null, then, refused);

    public void GetPreviousUserLeaderboardGlobal(Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_PREVIOUS_SEASON_LEADERBOARD, null, then, refused);

    public void GetTribeLeaderboardGlobal(Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_TOP_TRIBE, null, then, refused);

    /// <summary>Of the clan's country, for those who are in one.</summary>
    public void GetTribeLeaderboardLocal(Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_TOP_TRIBE, new() { [LOCATION] = Account.clanInfo?.location ?? Account.countryCode }, then, refused);

    public void GetTVByArena(Arena arena, Action<NetObject> then, Action<NetObject>? refused = null) =>
        Send(ServerCommand.GET_BATTLE_TV, new() { [ARENA] = (int)arena }, then, refused);

    /// <summary>The lobby answers in which country the player is.</summary>
    public void SetUserIPAddress(string ipAddress) =>
        Send(ServerCommand.SET_COUNTRY, new() { [IP_ADDRESS] = ipAddress, [LOCATION] = SystemRegion.Code }, SetUserIPAddressCallback);

    private void SetUserIPAddressCallback(NetObject reply)
    {
        Account.SetCountryCode(reply[LOCATION].Text);
        if (!shouldLogNewUser) return;
        Account.SendGameAnalyticEvent("A_Player_Launched_First_Time");
        WriteServerLog(LogManager.ServerLogType.NEW_USER, static () => new() { [VERSION] = ServerConfig.version, [PLATFORM] = (int)Global.platform });
        LogManager.Instance.SendLog();
    }

    /// <summary>Lets the lobby keep the name of something that counts once for an account.</summary>
    public void AddTrackedData(string eventName) => Report(ServerCommand.ADD_TRACKED_DATA, new() { [DATA] = eventName });

    /// <param name="pushToken">Where notices reach this device; null when nowhere.</param>
    public void UpdateDeviceInfo(string? pushToken)
    {
        if (pushToken != null) Send(ServerCommand.UPDATE_DEVICE_INFOR, new() { [PUSH_DEVICE_ID] = pushToken });
    }

    public void SaveLog(string dataString, Action<NetObject>? then = null, Action<NetObject>? refused = null) =>
        Send(ServerCommand.SAVE_LOG, new() { [DATA] = dataString }, then, refused);
}
