using Wadi.Client.Lobby;
using Wadi.Rules;
using Wadi.Server;
using Wadi.Server.Tests;

namespace Wadi.Client.Tests;

/// <summary>
/// Two games without a window and a server between them. Time passes for all three at once, and only while nobody waits for
/// anything on its way, so that a busy machine looks like no bad line.
/// </summary>
public sealed class OnlineBattleTests : IAsyncLifetime
{
    private const int Patience = 2000;

    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(0.05);

    private readonly FastClock _clock = new() { Speed = 0 };
    private readonly List<Contender> _players = [];
    private GameServer _server = null!;
    private int _looks;

    public async Task InitializeAsync() => _server = await GameServer.Start(new() { Clock = _clock, Dice = new(3) });

    public async Task DisposeAsync()
    {
        foreach (Contender player in _players) player.Dispose();
        await _server.DisposeAsync();
    }

    [Fact]
    public async Task TwoPlayersFindEachOtherAndSeeTheSameBattleToItsEnd()
    {
        await Invite(players: 2);
        foreach (Contender player in _players) player.Do(static () => LobbyConnection.Instance.CreateBattle(static _ => { }, static () => { }));
        Until(static player => player.HasBegun);

        // One looks elsewhere for a while, the other is switched off and on again: early, since all may be over within a minute.
        (Contender first, Contender second) = (_players[0], _players[1]);
        Live(8);
        first.Application.Pause();
        Live(8);
        first.Application.Resume();
        Live(4);
        second.Do(static () => LobbyConnection.Instance.RestartGame());
        Until(static player => player.HasBegun);
        Until(static player => player.Result != BattleEndStatus.None);

        Assert.Equal(first.Crowns, (second.Crowns.Enemy, second.Crowns.Home));
        Assert.True(first.Cards > 3 && second.Cards > 3);
        Assert.Equal(first.Result, second.Result switch { BattleEndStatus.PlayerWin => BattleEndStatus.EnemyWin, BattleEndStatus.EnemyWin => BattleEndStatus.PlayerWin, _ => second.Result });
        Assert.All(_players, static player => Assert.Empty(player.Complaints));

        Until(static player => player.CanGoHome);
        Live(0.5);
        foreach (Contender player in _players) player.GoHome();
        Until(static player => player.IsAtHome);
        int[] trophies = [.. _players.Select(static player => player.Trophies)];
        Assert.Equal(first.Result == BattleEndStatus.Draw, trophies[0] == trophies[1]);
    }

    [Fact]
    public async Task WhoeverIsAloneFightsTheServersOwnPlayer()
    {
        await Invite(players: 1);
        _players[0].Do(static () => LobbyConnection.Instance.CreateAIBattle(static () => { }));
        Until(static player => player.HasBegun);
        Until(static player => player.Result != BattleEndStatus.None);
        Assert.Empty(_players[0].Complaints);
        Assert.True(_players[0].EnemyCards > 3);
    }

    private async Task Invite(int players)
    {
        for (int i = 0; i < players; i++)
        {
            (long id, long pin) = await _server.Invite(static account =>
                (account.Name, account.Language, account.TrainingStep, account.Trophies, account.Arena) = ("Noor", "en", GameConstants.MAX_TRAINING_STEP, 100, Arena.Arena1));
            _players.Add(new(_server.Port, id, pin));
        }
        Until(static player => player.IsAtHome);
    }

    private void Live(double seconds)
    {
        DateTimeOffset end = _clock.GetUtcNow().AddSeconds(seconds);
        while (_clock.GetUtcNow() < end) Live();
    }

    private void Until(Func<Contender, bool> holds)
    {
        DateTimeOffset end = _clock.GetUtcNow().AddMinutes(10);
        while (!_players.TrueForAll(player => holds(player)))
        {
            Assert.True(_clock.GetUtcNow() < end, "It never came. " + Describe());
            Live();
        }
    }

    private string Describe() => string.Join('\n', _players.Select(static player => player.Describe()));

    private void Live()
    {
        if (_players.Exists(player => player.IsWaiting(_clock.GetUtcNow())))
        {
            Thread.Sleep(1);
            if (++_looks < Patience) return;
            // What never came is asked for again only after some time: let it pass, as slowly as it does outside.
            Thread.Sleep(Frame);
        }
        else _looks = 0;
        _clock.Pass(Frame);
        foreach (Contender player in _players) player.Application.Frame(Frame.TotalSeconds);
    }
}
