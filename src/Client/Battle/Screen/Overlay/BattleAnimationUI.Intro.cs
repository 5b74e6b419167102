using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

// Where the battle is fought, then who fights it; on the way the hand slides in.
public sealed partial class BattleAnimationUI
{
    private const float SkipSpeed = 3, VsSeconds = 2.1f;

    private static readonly StateSet Intro = new()
    {
        new State("ArenaView", 1.5f)
        {
            Tracks =
            {
                Track.Scale("Arena", (0, 0.3f), (0.22f, 1.08f), (0.32f, 1)), Track.Alpha("Arena", (0, 0), (0.15f, 1), (1.25f, 1), (1.5f, 0)),
                Track.Alpha("Dim", (0, 0), (0.3f, 1)),
            },
            Calls = { { 1.5f, nameof(HideArenaViewCallback) } },
        },
        new State("VsView", VsSeconds)
        {
            Tracks =
            {
                Track.X("Vs/Opponent", (0, -700), (0.28f, 14), (0.36f, 0), (1.75f, 0), (VsSeconds, -700)),
                Track.X("Vs/Player", (0, 700), (0.28f, -14), (0.36f, 0), (1.75f, 0), (VsSeconds, 700)),
                Track.Scale("Vs/Word", (0.28f, 0), (0.44f, 1.35f), (0.56f, 1), (1.7f, 1), (1.85f, 0)),
                Track.Alpha("Dim", (1.5f, 1), (1.8f, 0)),
            },
            Calls = { { 1.55f, nameof(StartMoveDeckIn) }, { VsSeconds, nameof(HideVsViewCallback) } },
        },
    };

    private readonly StatePlayer _intro = new(Intro);
    private readonly Widget arenaView = new() { Name = "Arena", At = new(0, 70) }, vsView = new() { Name = "Vs" };
    private readonly Widget skipAnimBackground = new() { Name = "Dim", Size = new(1200, 1600), Parts = { new TapTrigger() } };
    private readonly Ribbon arenaLabel = new("", RibbonLook.Teal) { Size = new(400, 62) };
    private readonly Label arenaNumberLabel = new("", TextStyles.Heading) { At = new(0, 58) };
    private readonly Label visitorNameLabel = NameLabel(34), homeNameLabel = NameLabel(34), _visitorClan = NameLabel(20), _homeClan = NameLabel(20);

    private static Label NameLabel(float size) =>
        new("", TextStyles.Title.At(size)) { Size = new(440, size + 8), Fit = LabelFit.Shrink, MaxLines = 1, Markup = false };

    private void BuildIntro()
    {
        Parts.Add(_intro);
        skipAnimBackground.Children.Add(new Box { Size = skipAnimBackground.Size, Color = Palette.Ink.WithAlpha(0.45f) });
        skipAnimBackground.Get<TapTrigger>()!.Pressed.Add(EventSkipAnim);
        arenaView.Children.Add([arenaLabel, arenaNumberLabel]);
        vsView.Children.Add([
            Side("Opponent", 120, "ScoreBlue", visitorNameLabel, _visitorClan), Side("Player", -60, "ScoreRed", homeNameLabel, _homeClan),
            new Label("", TextStyles.BattleButton.At(64)) { Name = "Word", At = new(0, 30) }.Says("Text_VS"),
        ]);
        Children.Add([skipAnimBackground, arenaView, vsView]);
        HideIntro();
    }

    private static Widget Side(string name, float y, string plate, Label player, Label clan)
    {
        (player.At, clan.At) = (new(0, 12), new(0, -22));
        clan.Style = TextStyles.Caption.In(Palette.Quiet);
        // Wider than any window, so that it crosses the whole of it.
        return new() { Name = name, At = new(0, y), Children = { new Sprite(plate) { Size = new(1200, 96) }, player, clan } };
    }

    private void ShowIntro()
    {
        BattlePlayer home = fightScreen.home, enemy = fightScreen.enemy;
        bool isTrainer = fightScreen.battle.State.IsTrainer;
        Texts texts = Application.Texts;
        (homeNameLabel.Text, visitorNameLabel.Text) = (home.playerName.Length > 0 ? home.playerName : texts.Get("Text_You"), enemy.playerName);
        (_homeClan.Text, _visitorClan.Text) = (home.clanName, enemy.clanName);
        bool isCamp = fightScreen.arena == (int)Arena.TrainingCamp;
        arenaLabel.Label.Text = texts.Get(isCamp ? "Text_TrainingCamp" : $"Text_{(Arena)fightScreen.arena}");
        arenaNumberLabel.Text = isCamp || isTrainer ? "" : Utils.GetUnlockArenaName((Arena)fightScreen.arena) ?? "";
        skipAnimBackground.Object.Active = arenaView.Object.Active = true;
        vsView.Object.Active = false;
        _intro.Speed = 1;
        _intro.Play("ArenaView");
        SfxManager.Instance.PlayUISound(UISoundType.BIG_HORN_START);
    }

    private void HideIntro()
    {
        _intro.Speed = 0;
        skipAnimBackground.Object.Active = arenaView.Object.Active = vsView.Object.Active = false;
    }

    private void EventSkipAnim() => _intro.Speed = SkipSpeed;

    // Called by the intro itself.

    private void HideArenaViewCallback()
    {
        arenaView.Object.Active = false;
        vsView.Object.Active = true;
        _intro.Play("VsView");
    }

    private void StartMoveDeckIn()
    {
        fightScreen.field.Camera.ZoomInCamera(0.4f);
        _manager.MoveDeckTableIn(immediate: false);
    }

    private void HideVsViewCallback() => HideIntro();
}
