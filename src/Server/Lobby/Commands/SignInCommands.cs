using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>Binds a game to the player's account at a provider, and finds it there again. What a game says about its player counts for nothing, only the provider's token does.</summary>
internal static class SignInCommands
{
    /// <summary>How a player's game and the provider's account belong together.</summary>
    private const int New = 0, Own = 1, OfAnotherGame = 2, HasAnother = 3;

    public static void Register(CommandBook book, ServerSettings settings)
    {
        book.Add(GET_GAME_SERVICE_ID, call => GetId(call, settings));
        if (!settings.HasSignIn) return;
        string provider = settings.SignInProvider;
        var check = new TokenCheck(provider, settings.SignInClient, settings.Realm);
        book.Add(LOAD_GOOGLEPLAY, data => check.WhoIs(data[TOKEN].Text), (call, player) => Load(call, provider, player));
        book.Add(LINK_GOOGLE_PLAY, data => check.WhoIs(data[TOKEN].Text), (call, player) => Link(call, provider, player));
    }

    /// <summary>Where to sign in, if anywhere, and who the player is there.</summary>
    private static async Task<Answer> GetId(Call call, ServerSettings settings)
    {
        if (!settings.HasSignIn) return Answer.Done;
        return new NetObject
        {
            [SIGN_IN_PROVIDER] = settings.SignInProvider, [SIGN_IN_CLIENT] = settings.SignInClient, [SIGN_IN_SECRET] = settings.SignInSecret,
            [GOOGLE_PLAY_ID] = await FindIdentity(call, settings.SignInProvider) ?? "",
        };
    }

    private static async Task<Answer> Load(Call call, string provider, string? player)
    {
        if (player == null) return ServerError.INVALID_PASSWORD;
        if (await FindAccount(call, provider, player) is { } owner)
        {
            if (owner == call.Me.Id) return new NetObject { [STATUS] = Own, [GOOGLE_PLAY_ID] = player };
            return await call.Work.Load<Account>(owner) is { } other ? new NetObject { [STATUS] = OfAnotherGame, [NAME] = other.ShownName, [LEVEL] = other.Level } : ServerError.DATA_NOT_FOUND;
        }
        if (await FindIdentity(call, provider) != null) return new NetObject { [STATUS] = HasAnother };
        int bound = await call.Work.Run(
            "INSERT INTO identities (provider, id, account) VALUES (@provider, @player, @id) ON CONFLICT DO NOTHING", ("provider", provider), ("player", player), ("id", call.Me.Id));
        // Another game of the same player was quicker: look again.
        if (bound == 0) throw new ChangedMeanwhileException();
        return new NetObject { [STATUS] = New, [GOOGLE_PLAY_ID] = player };
    }

    /// <summary>Lets the device go on with the game that the provider's account is bound to.</summary>
    private static async Task<Answer> Link(Call call, string provider, string? player)
    {
        if (player == null) return ServerError.INVALID_PASSWORD;
        return await FindAccount(call, provider, player) is { } owner ? await LinkCommands.Open(call, owner) : ServerError.LINK_ACCOUNT_NOT_FOUND;
    }

    private static async Task<long?> FindAccount(Call call, string provider, string player) =>
        await call.Work.Rows("SELECT account FROM identities WHERE provider = @provider AND id = @player", static row => row.GetInt64(0), ("provider", provider), ("player", player)) is [var account] ? account : null;

    private static async Task<string?> FindIdentity(Call call, string provider) =>
        await call.Work.Rows("SELECT id FROM identities WHERE provider = @provider AND account = @id", static row => row.GetString(0), ("provider", provider), ("id", call.Me.Id)) is [var player] ? player : null;
}
