using Wadi.Client.Home;
using Wadi.Client.Lobby;
using Wadi.Client.Shell;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Gallery;

namespace Wadi.Client.Tests;

/// <summary>A battle has brought crowns, gold, a chest and a new arena, and windows wait to tell of them.</summary>
public sealed class HomecomingTests : IDisposable
{
    private readonly Application _application = new();
    private readonly GuestHouse _house = new();

    public HomecomingTests()
    {
        _application.Prepare();
        _house.Receive(_application);
    }

    public void Dispose()
    {
        _application.Dispose();
        _house.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(5)]
    public void WhoeverFightsOnAtOnceIsHeldUpByNothing(int picture)
    {
        Shots.All[$"home/back/{picture}"](_application);
        LobbyConnection.Instance.Screens.StartTraining();
        _application.Until(Director.Instance.IsOnFightScreen, longest: 60);
        _application.Live(3);
        Assert.Equal((0, false), (GameUIPopupManager.Instance.CountOpeningPopup(), GameUIAnimatePopupManager.Instance.HasOpeningPopup()));
        Assert.False(GameUIManager.Instance!.topGameUI.IsAnythingAirborne);
    }
}
