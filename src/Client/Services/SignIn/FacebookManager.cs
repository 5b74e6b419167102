using System.Net.Http.Headers;
using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Platform;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Services;

/// <summary>The network where players meet outside the game: it knows their friends and their faces. Only what renews the sign-in is kept.</summary>
public sealed class FacebookManager : MySingleton<FacebookManager>
{
    private static readonly HttpClient Pages = new() { Timeout = TimeSpan.FromSeconds(10), MaxResponseContentBufferSize = 1 << 20 };

    private SignInOffer? _offer;
    private string _pages = "";

    /// <summary>Who needs the sign-in renewed; the first has asked for it.</summary>
    private readonly List<(Action<SignedIn> Then, Action Failed)> _waiting = [];

    public BrowserSignIn SignIn { get; } = new("openid offline_access");

    public bool IsThere() => _offer != null;
    public bool IsLoggedIn() => IsThere() && Kept.Length > 0;

    private static string Kept
    {
        get => KeyChainManager.GetFromKeyChain(KeyOfServer);
        set => KeyChainManager.SaveToKeyChain(KeyOfServer, value);
    }

    private static string KeyOfServer => $"friends@{ServerConfig.Instance?.Realm}";

    /// <summary>The lobby has told which network it knows, if any.</summary>
    public void Learn(NetObject? offer)
    {
        (_offer, _pages) = (SignInOffer.Read(offer), offer?[ServerProperty.URL].Text.TrimEnd('/') ?? "");
        if (IsThere()) Log.Info($"FB.Init completed: Is user logged in? {IsLoggedIn()}");
        SetFBConnectStatus();
    }

    /// <summary>Reports a standing login to the lobby, once in each session.</summary>
    public void CheckFacebookAccount()
    {
        if (IsLoggedIn()) Renew(static answer => LobbyConnection.Instance.LoadFacebook(answer.Identity, hasJustSignedIn: false), static () => { });
    }

    /// <param name="cancelled">The player has said no in the browser.</param>
    public void Login(Action cancelled)
    {
        if (_offer == null) return;
        Log.Info("FB Login");
        SignIn.Begin(_offer, answer =>
        {
            Log.Info(answer.Error switch
            {
                "" => "Facebook Login Success Response",
                BrowserSignIn.Declined => "Facebook Login Cancelled Response",
                _ => $"Facebook Login Error Response: {answer.Error}",
            });
            if (answer.Error == BrowserSignIn.Declined) cancelled();
            if (answer.Error.Length > 0) return;
            Kept = answer.Renewing;
            SetFBConnectStatus();
            LobbyConnection.Instance.LoadFacebook(answer.Identity, hasJustSignedIn: true);
        });
    }

    public void Logout()
    {
        if (Kept.Length > 0) Kept = "";
        Log.Info($"FB Logout {IsLoggedIn()}");
        SetFBConnectStatus();
    }

    /// <param name="then">Hears by what names the network knows the player's friends.</param>
    public void RequestFriendlist(Action<string[]> then, Action failed) => Renew(answer =>
    {
        Application application = Application;
        Task.Run(() => Fetch($"{_pages}/me/friends", answer.Access)).ContinueWith(list => application.Post(() =>
        {
            if (list.IsCompletedSuccessfully)
            {
                Log.Info($"Facebook RequestFriendlist Success Response: {list.Result.Length} friends");
                then(list.Result);
            }
            else
            {
                Log.Info($"Facebook RequestFriendlist Error Response: {list.Exception?.InnerException?.Message}");
                failed();
            }
        }), TaskScheduler.Default);
    }, failed);

    /// <summary>Where a friend's picture can be fetched; empty without the service.</summary>
    public string GetPictureAddress(string id) => _pages.Length > 0 ? $"{_pages}/{Uri.EscapeDataString(id)}/picture?type=large" : "";

    private void SetFBConnectStatus() => AccountManager.Instance.SetFacebookConnected(IsLoggedIn());

    /// <summary>What is kept renews the sign-in only once, so whoever asks meanwhile waits for the same answer.</summary>
    private void Renew(Action<SignedIn> then, Action failed)
    {
        _waiting.Add((then, failed));
        if (_waiting.Count > 1) return;
        string used = Kept;
        SignIn.Renew(_offer!, used, answer =>
        {
            (Action<SignedIn> Then, Action Failed)[] waiting = [.. _waiting];
            _waiting.Clear();
            if (answer.Error.Length > 0) Log.Info($"Facebook {answer.Error}");
            // The player may have signed out by now.
            bool isWanted = Kept == used, isRenewed = isWanted && answer.Error.Length == 0;
            if (isRenewed) Kept = answer.Renewing;
            // The player has taken the permission back there.
            else if (isWanted && answer.Error == "invalid_grant") Logout();
            foreach ((Action<SignedIn> goOn, Action giveUp) in waiting)
            {
                if (isRenewed) goOn(answer);
                else giveUp();
            }
        });
    }

    private static async Task<string[]> Fetch(string address, string access)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, WebAddress.Parse(address)) { Headers = { Authorization = new AuthenticationHeaderValue("Bearer", access) } };
        using HttpResponseMessage reply = await Pages.SendAsync(request);
        reply.EnsureSuccessStatusCode();
        return [.. NetObject.Parse(await reply.Content.ReadAsStringAsync())["data"].Objects.Select(static friend => friend["id"].Text)];
    }
}
