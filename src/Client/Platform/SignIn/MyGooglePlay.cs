using Duende.IdentityModel.Client;
using Duende.IdentityModel.OidcClient;
using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Platform;

/// <summary>The provider that the lobby trusts to say who players are. They sign in there with the system's browser.</summary>
public sealed class MyGooglePlay : MySingleton<MyGooglePlay>
{
    /// <summary>"true" in the key store after the player has signed out.</summary>
    public const string PreventAutoLogin = "PREVENT_AUTO_LOGIN";

    /// <summary>A browser that is closed never answers.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    private CancellationTokenSource? _attempt;
    private string _provider = "", _client = "", _secret = "";

    /// <summary>What the provider says about the player, for the lobby. It outlives a new start of the game, which a long look at the browser brings.</summary>
    public string Token { get; set; } = "";

    /// <summary>The lobby has told where to sign in. The server inside this program has no other game to offer.</summary>
    public bool IsThere() => _provider.Length > 0 && ServerConfig.Instance?.Realm.Length > 0;

    /// <summary>The game is bound to an account there, and the player has not signed out.</summary>
    public bool IsConnectedToGooglePlay() => AccountManager.Instance.IsLoginUsingGooglePlay() && KeyChainManager.GetFromKeyChain(PreventAutoLogin) is "" or "false";

    public void Learn(NetObject offer) =>
        (_provider, _client, _secret) = (offer[ServerProperty.SIGN_IN_PROVIDER].Text, offer[ServerProperty.SIGN_IN_CLIENT].Text, offer[ServerProperty.SIGN_IN_SECRET].Text);

    /// <summary>Opens the browser, and tells whether the player has signed in there. Whoever tries again begins anew.</summary>
    public void Authenticate(Action<bool> callback)
    {
        (Application application, string realm) = (Application, ServerConfig.Instance!.Realm);
        _attempt?.Cancel();
        CancellationTokenSource attempt = _attempt = new(Patience);
        Task.Run(() => SignIn(realm, attempt.Token)).ContinueWith(answer => application.Post(() =>
        {
            if (_attempt != attempt) return;
            _attempt = null;
            (Token, string error) = answer.Result;
            if (error.Length > 0) Log.Info($"++++++++++Failed to authenticate: {error}");
            callback(Token.Length > 0);
        }), TaskScheduler.Default);
    }

    public void SignOut()
    {
        Token = "";
        KeyChainManager.SaveToKeyChain(PreventAutoLogin, "true");
    }

    private async Task<(string Token, string Error)> SignIn(string realm, CancellationToken cancel)
    {
        try
        {
            using var browser = new LoopbackBrowser();
            var client = new OidcClient(new OidcClientOptions
            {
                Authority = _provider, ClientId = _client, ClientSecret = _secret.Length > 0 ? _secret : null, Scope = "openid", RedirectUri = browser.Address, Browser = browser, LoadProfile = false,
                // Plain http is for a provider on this very machine.
                Policy = { Discovery = new DiscoveryPolicy { RequireHttps = true, AllowHttpOnLoopback = true } },
            });
            // The token is good for this server alone: no other one can pass it on as its own.
            LoginResult result = await client.LoginAsync(new LoginRequest { FrontChannelExtraParameters = new() { { "nonce", realm } } }, cancel);
            return result.IsError ? ("", result.Error) : (result.IdentityToken, "");
        }
        catch (Exception fault)
        {
            return ("", fault.Message);
        }
    }
}
