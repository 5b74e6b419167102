using Wadi.Client.Account;
using Wadi.Client.Platform;
using Wadi.Engine;

namespace Wadi.Client.Services;

/// <summary>The provider that the lobby trusts to say who players are, so that they find their game again.</summary>
public sealed class MyGooglePlay : MySingleton<MyGooglePlay>
{
    /// <summary>"true" in the key store after the player has signed out.</summary>
    public const string PreventAutoLogin = "PREVENT_AUTO_LOGIN";

    private SignInOffer? _offer;

    public BrowserSignIn SignIn { get; } = new("openid");

    /// <summary>What the provider says about the player, for the lobby. It outlives a new start of the game, which a long look at the browser brings.</summary>
    public string Token { get; set; } = "";

    public bool IsThere() => _offer != null;

    /// <summary>The game is bound to an account there, and the player has not signed out.</summary>
    public bool IsConnectedToGooglePlay() => IsThere() && AccountManager.Instance.IsLoginUsingGooglePlay() && KeyChainManager.GetFromKeyChain(PreventAutoLogin) is "" or "false";

    public void Learn(NetObject offer) => _offer = SignInOffer.Read(offer);

    /// <summary>Opens the browser, and tells whether the player has signed in there.</summary>
    public void Authenticate(Action<bool> callback)
    {
        if (_offer == null) callback(false);
        else SignIn.Begin(_offer, answer =>
        {
            Token = answer.Identity;
            if (answer.Error.Length > 0) Log.Info($"++++++++++Failed to authenticate: {answer.Error}");
            callback(Token.Length > 0);
        });
    }

    public void SignOut()
    {
        Token = "";
        KeyChainManager.SaveToKeyChain(PreventAutoLogin, "true");
    }
}
