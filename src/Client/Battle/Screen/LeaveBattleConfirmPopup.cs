using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>Asks before the player leaves a battle that still goes on.</summary>
public sealed class LeaveBattleConfirmPopup : BasePopup
{
    private readonly TextButton btnYes, btnCancel;
    private readonly Knob btnClose;
    private readonly Label _question = new("", TextStyles.Body.At(23)) { At = new(0, 42), Size = new(390, 90), Fit = LabelFit.Shrink };
    private readonly PopupFrame _frame;

    public LeaveBattleConfirmPopup()
    {
        _frame = new()
        {
            Size = new(480, 340),
            Children =
            {
                _question,
                (btnCancel = new TextButton("", ButtonLook.Green) { At = new(-110, -97), Size = new(200, 80) }),
                (btnYes = new TextButton("", ButtonLook.Red) { Name = "Yes", At = new(110, -97), Size = new(200, 80) }.Says("Leave_Leave")),
            },
        };
        btnClose = _frame.Close;
        Children.Add(_frame);
    }

    public override Popup GetPopupType() => Popup.LeaveBattleConfirmPopup;

    /// <param name="leave">What leaving means to whoever asks.</param>
    /// <param name="isReplay">Nothing is lost by it.</param>
    public void SetContent(Action leave, bool isReplay)
    {
        _frame.Says(isReplay ? "Leave_Replay_Title" : "Leave_Title");
        _question.Says(isReplay ? "Leave_Replay_Question" : "Leave_Question");
        btnCancel.Says(isReplay ? "Leave_Replay_Stay" : "Leave_Stay");
        btnClose.Clicked.Set(EventClosePopup);
        btnCancel.Clicked.Set(EventClosePopup);
        btnYes.Clicked.Set(() =>
        {
            EventClosePopup();
            leave();
        });
    }

    private void EventClosePopup() => popupManager.Hide(Popup.LeaveBattleConfirmPopup);
}
