using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>Asks before the player leaves a battle that still goes on.</summary>
public sealed class LeaveBattleConfirmPopup : BasePopup
{
    private readonly TextButton btnYes, btnCancel;
    private readonly Knob btnClose;

    public LeaveBattleConfirmPopup()
    {
        PopupFrame frame = new PopupFrame
        {
            Size = new(480, 340),
            Children =
            {
                new Label("", TextStyles.Body.At(23)) { At = new(0, 42), Size = new(390, 90), Fit = LabelFit.Shrink }.Says("Leave_Question"),
                (btnCancel = new TextButton("", ButtonLook.Green) { At = new(-110, -97), Size = new(200, 80) }.Says("Leave_Stay")),
                (btnYes = new TextButton("", ButtonLook.Red) { Name = "Yes", At = new(110, -97), Size = new(200, 80) }.Says("Leave_Leave")),
            },
        }.Says("Leave_Title");
        btnClose = frame.Close;
        Children.Add(frame);
    }

    public override Popup GetPopupType() => Popup.LeaveBattleConfirmPopup;

    /// <param name="leave">What leaving means to whoever asks.</param>
    public void SetContent(Action leave)
    {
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
