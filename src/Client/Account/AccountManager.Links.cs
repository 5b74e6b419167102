namespace Wadi.Client.Account;

// Other services by which the account is known.
public sealed partial class AccountManager
{
    /// <summary>The device's game service has not been asked yet who the player is.</summary>
    public bool shouldAuthenticateGameService { get; set; } = true;

    /// <summary>Whom the account knows there, and who is signed in on this device.</summary>
    public string googleId { get; set; } = "";
    public string currentLoginGooglePlayId { get; set; } = "";
    public string gameCenterId { get; set; } = "";
    public string currentLoginGameCenterId { get; set; } = "";

    public string facebookId { get; set; } = "";
    public bool isFacebookConnected { get; set; }
    public bool isLinkedByCode { get; set; }

    /// <summary>The server has told how the account stands with its e-mail address; the next three say how.</summary>
    public bool isReceivedEmailFromServer { get; set; }
    public bool askEmailToActive { get; set; }
    public bool isLinkedByEmail { get; set; }
    public string emailSent { get; set; } = "";

    public bool IsLoginUsingGooglePlay() => googleId.Length > 0;
    public bool IsLoginSameGooglePlay() => IsLoginUsingGooglePlay() && currentLoginGooglePlayId == googleId;
    public bool IsLoginUsingGameCenter() => gameCenterId.Length > 0;
    public bool IsLoginSameGameCenter() => IsLoginUsingGameCenter() && currentLoginGameCenterId == gameCenterId;
}
