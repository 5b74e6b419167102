using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>How a battle ended and what it brought.</summary>
/// <param name="WinnerUID">-1 for a draw.</param>
/// <param name="ChestId">-1 for none.</param>
public sealed record BattleResultData(
    long WinnerUID, int WinnerStar, int LooserStar, int DaggerGain = 0, int DaggerLoose = 0, int ChestId = -1, int GoldAmount = 0,
    int WinnerClanChestCrown = 0, int LooserClanChestCrown = 0);

/// <summary>Who has won, and the way home.</summary>
public sealed class BattleResultUI : Component
{
    private readonly FightUIManager _manager;
    private readonly Ribbon _title = new("") { At = new(0, 180), Size = new(420, 70) };
    private readonly Label _crowns = new("", TextStyles.BattleButton.At(60)) { At = new(0, 40) };

    public BattleResultUI(FightUIManager manager)
    {
        _manager = manager;
        Children.Add([
            new Box { Size = new(1200, 1600), Color = Palette.Ink.WithAlpha(0.6f), Parts = { new TouchBox() } },
            _title, _crowns,
            new TextButton("", ButtonLook.Green) { Name = "Home", At = new(0, -180), Size = new(220, 84), Clicked = { GoHome } }.Says("Text_Continue"),
        ]);
    }

    public void Init(BattleResultData result)
    {
        BattleEndStatus status = _manager.fightScreen.resultStatus;
        _title.Label.Text = Application.Texts.Get(status switch
        {
            BattleEndStatus.PlayerWin => "Text_Victory",
            BattleEndStatus.EnemyWin => "Text_Defeat",
            _ => "Text_Draw",
        });
        _title.Look = status == BattleEndStatus.PlayerWin ? RibbonLook.Red : RibbonLook.Blue;
        (int home, int enemy) = status == BattleEndStatus.EnemyWin ? (result.LooserStar, result.WinnerStar) : (result.WinnerStar, result.LooserStar);
        _crowns.Text = $"{home} : {enemy}";
    }

    public void Open() => Object.Active = true;
    public void Hide() => Object.Active = false;

    private void GoHome() => _manager.fightScreen.BackToGameScreen();
}
