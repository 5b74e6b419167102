using System.Numerics;
using Wadi.Client.Battles;
using Wadi.Client.Home;
using Wadi.Client.Shell;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Tests;

/// <summary>A battle as the player fights it, with the mouse alone.</summary>
public sealed class BattleScreenTests : IDisposable
{
    private readonly ScriptedLobby _lobby = new();
    private readonly Application _application = new();
    private readonly List<string> _complaints = [];

    public BattleScreenTests()
    {
        _application.Logged += (level, line) => { if (level != LogLevel.Info) _complaints.Add(line); };
        _application.LoadTexts();
        _application.Screen.SetWindow(640, 1024);
        _application.Secrets.Set(("id", "77"), ("pin", "5"));
        _lobby.ArmPlayer();
        _lobby.Guide(_application);
        ClientScene.Open(_application);
        _application.Frame(0);
        _application.Until(() => Director.Instance.IsOnGameScreen() && !LoadingScreen.Instance.IsShowing());
    }

    public void Dispose()
    {
        _application.Dispose();
        _lobby.Dispose();
    }

    private static FightScreen Screen => Director.Instance.fightScreen;
    private static Battle Battle => Screen.battle;
    private static BattleUI Hud => Screen.UI.battleUI;

    [Theory]
    [InlineData("English")]
    [InlineData("Arabic")]
    public void The_player_goes_into_battle_wins_and_comes_home_again_and_again(string language)
    {
        _application.Texts.Language = language;
        for (int round = 0; round < 2; round++)
        {
            Enter();
            CardHolder held = Hud.playerCardHolders.First(static holder => holder.manaCost <= 5);
            CardType card = held.cardLevelRef!.type;
            float before = Battle.State.currentElixir;
            Drag(held, new(-50, -60));
            Assert.True(Battle.State.currentElixir < before);
            Assert.True(held.dragDropCard.isReleasing);
            _application.Until(() => Battle.World.playerUnit.Count + Battle.World.playerBuilding.Count + Battle.World.playerSpell.Count > 3);
            _application.Live(3);
            Assert.False(Hud.HasCardInActiveCards(card));
            Assert.All(Hud.playerCardHolders, static holder => Assert.NotNull(holder.cardLevelRef));

            foreach (BaseBuilding tower in Battle.World.opponentBuilding.ToArray()) tower.ForceDieBuilding();
            _application.Until(static () => Screen.UI.battleResult.Object.IsActive);
            Assert.Equal((3, BattleEndStatus.PlayerWin), (Battle.State.homeCrown, Screen.resultStatus));
            _application.Tap(PlaceOf(Screen.UI.battleResult.Object.FindBelow("Home")!));
            _application.Until(static () => Director.Instance.IsOnGameScreen() && !LoadingScreen.Instance.IsShowing());
            Assert.True(Director.Instance.gameScreen.IsBackFromTrainerBattle());
        }
        Assert.Empty(_complaints);
    }

    /// <summary>From the button on the home screen to the first second of play.</summary>
    private void Enter()
    {
        _application.Live(0.5);
        _application.Tap(PlaceOf(GameUIManager.Instance!.Object.FindBelow("Training")!));
        _application.Until(static () => Director.Instance.IsOnFightScreen() && Battle.State.battleStarted);
        _application.Live(2);
    }

    private void Drag(CardHolder holder, Vector2 to)
    {
        Vector2 from = PlaceOf(holder.Object), at = Screen.field.Camera.WorldToScreen(to);
        Feed(TouchPhase.Began, from);
        Feed(TouchPhase.Moved, (from + at) / 2);
        Feed(TouchPhase.Moved, at);
        Feed(TouchPhase.Ended, at);
    }

    private void Feed(TouchPhase phase, Vector2 at)
    {
        _application.Input.Feed(new TouchEvent(0, phase, at));
        _application.Live(0.05);
    }

    private Vector2 PlaceOf(SceneObject thing) =>
        _application.Drawing.Cameras.Last(camera => camera.Layers.Has(thing.Layer)).WorldToScreen(thing.Position);
}
