using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Server.Tests;

/// <summary>Mail, news and what they bring.</summary>
public sealed class InboxTests : IAsyncLifetime
{
    private const long Day = 86_400_000;

    private readonly FastClock _clock = new();
    private GameServer _server = null!;
    private Player _player = null!;

    private long Now => _clock.GetUtcNow().ToUnixTimeMilliseconds();

    public async Task InitializeAsync()
    {
        _server = await GameServer.Start(new() { Clock = _clock });
        (long id, long pin) = await _server.Invite();
        _player = new(_server.Port, id, pin);
    }

    public async Task DisposeAsync()
    {
        _player.Dispose();
        await _server.DisposeAsync();
    }

    [Fact]
    public async Task OldMailGoesAndRewardsStayUntilTheyAreTakenOnce()
    {
        await Send(new(InboxMessageTypeEnum.SOCIAL_SPENDING) { BonusGold = 30, BonusExp = 3 }, daysAgo: 90);
        await Send(new(InboxMessageTypeEnum.INBOX_MESSAGE) { Title = "old" }, daysAgo: 31);
        for (int i = 0; i < 60; i++) await Send(new(InboxMessageTypeEnum.INBOX_MESSAGE) { Title = $"{i}" }, daysAgo: 1);
        NetObject account = _player.Login();
        NetObject[] mails = account["msg"].Objects;
        Assert.Equal(51, mails.Length);
        Assert.DoesNotContain(mails, static mail => mail["ti"].Text == "old");
        Assert.Equal(51, account["nmc"].Int);
        _player.Do("mki", new() { ["ids"] = mails.Skip(1).Select(static mail => mail["mId"].Long).ToArray() });
        Assert.Equal(1, _player.Do("ldu")["nmc"].Int);

        NetObject thanks = new() { ["mId"] = mails[0]["mId"] };
        Assert.Equal([0, 99], new[] { _player.Do("cbim", thanks)["errorCode"].Int, _player.Do("cbim", thanks)["errorCode"].Int });
        NetObject after = _player.Do("ldu");
        Assert.Equal((account["g"].Int + 30, account["xp"].Int + 3), (after["g"].Int, after["xp"].Int));
    }

    [Fact]
    public async Task MidnightTakesOldMailFromThoseWhoNeverComeBack()
    {
        await Send(new(InboxMessageTypeEnum.SOCIAL_SPENDING), daysAgo: 90);
        await Send(new(InboxMessageTypeEnum.INBOX_MESSAGE), daysAgo: 1);
        _clock.Pass(TimeSpan.FromDays(31));
        List<int> left = [];
        Waiting.Until(() => left is [(int)InboxMessageTypeEnum.SOCIAL_SPENDING], () => _server.Prepare(async work =>
            left = await work.Rows("SELECT type FROM mails", static row => row.GetInt32(0))).Wait());
    }

    [Fact]
    public void NewsComeInThePlayersLanguageAndAreReadOnce()
    {
        _player.Login();
        _player.Do("stl", new() { ["lid"] = "ar" });
        NetObject account = _player.Do("ldu"), welcome = Assert.Single(account["news"].Objects);
        Assert.Equal(("أهلا بك في الوادي!", 0), (welcome["ti"].Text, account["nra"].Long));
        _player.Do("mkn", new() { ["nra"] = welcome["nsa"] });
        Assert.Equal(welcome["nsa"].Long, _player.Do("ldu")["nra"].Long);
    }

    private Task Send(Mail mail, int daysAgo) => _server.Prepare(work => Mails.Send(work, [_player.Id], mail, Now - daysAgo * Day));
}
