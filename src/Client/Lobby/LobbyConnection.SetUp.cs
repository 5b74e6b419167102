using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Platform;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Lobby;

// What else a session wants once the player is in.
public sealed partial class LobbyConnection
{
    private const string WeakDevice = "C_Non_Supported_Device";

    /// <summary>Tells the player of a machine with little memory that the game may stumble.</summary>
    public void ShowNonSupportedDevicePopup()
    {
        if (Utils.IsSupportedDevice()) return;
        AccountManager account = AccountManager.Instance;
        if (!account.HasSentThisTrackingEvent(WeakDevice))
        {
            AddTrackedData(WeakDevice);
            account.AddTrackedEvent(WeakDevice);
            WriteServerLog(LogManager.ServerLogType.NON_SUPPORTED_DEVICE, static () => new() { [VERSION] = ServerConfig.version });
        }
        Texts texts = Application.Texts;
        MyAlert.ShowAlert(
            texts.Get("Non_Supported_Device_Title"), texts.Get("Non_Supported_Device_Message"), [texts.Get("Text_Ok")], EventNonSupportedDevice);
    }

    private void EventNonSupportedDevice(string buttonText) => MyAlert.ShowAlertCallback(EventNonSupportedDevice);

    /// <summary>None of it may keep the rest from happening, nor the player from playing.</summary>
    private void SetUp(NetObject data)
    {
        shouldLogNewUser = data[IS_NEW_ACCOUNT].Bool;
        Try(GetIPAddress);
        // Whoever chooses a language first is told afterwards.
        if (AccountManager.Instance is { language.Length: > 0 } or { trainingStep: > 0 }) Try(ShowNonSupportedDevicePopup);
        Try(OpenSessionLog);
    }

    private static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Log.Error($"after the login, {step.Method.Name}", fault);
        }
    }

    /// <summary>Asks by what address the world knows this machine; the lobby makes a country of it.</summary>
    private void GetIPAddress()
    {
        string service = GameConstants.WEBSERVICE_FOR_IP_ADDRESS is { Length: > 0 } other ? other : ServerConfig.Instance!.GetStatusAddress("/address");
        Application.Http.Get(service).Then(reply =>
        {
            if (reply.Error != null || !NetObject.TryParse(reply.Text, out NetObject? answer))
            {
                Log.Info($"Download error: {reply} from {service}");
                return;
            }
            // Addresses themselves stay out of the log.
            Log.Info("GetIPAddressCallback");
            string address = AccountManager.Instance.ipAddress = answer[IP_ADDRESS].Text;
            SetUserIPAddress(address);
            KeyChainManager.SaveToKeyChain("ip", address);
        });
    }
}
