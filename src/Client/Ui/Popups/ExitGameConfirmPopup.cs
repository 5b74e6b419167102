using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Asks before the player leaves the game.</summary>
public sealed class ExitGameConfirmPopup : BasePopup
{
    private readonly TextButton btnYes, btnCancel;
    private readonly Knob btnClose;

    public ExitGameConfirmPopup()
    {
        PopupFrame frame = new PopupFrame
        {
            Size = new(480, 340),
            Children =
            {
                new Label("", TextStyles.Body.At(23)) { At = new(0, 42), Size = new(390, 90), Fit = LabelFit.Shrink }.Says("Exit_Question"),
                (btnCancel = new TextButton("", ButtonLook.Green) { At = new(-110, -97), Size = new(200, 80) }.Says("Exit_Stay")),
                (btnYes = new TextButton("", ButtonLook.Red) { At = new(110, -97), Size = new(200, 80) }.Says("Exit_Leave")),
            },
        }.Says("Exit_Title");
        btnClose = frame.Close;
        Children.Add(frame);
    }

    public override Popup GetPopupType() => Popup.ExitGameConfirmPopup;

    public override void Init(GameUIPopupManager popupManager)
    {
        base.Init(popupManager);
        btnClose.Clicked.Set(EventClosePopup);
        btnCancel.Clicked.Set(EventClosePopup);
        btnYes.Clicked.Set(EventConfirm);
    }

    private static void EventClosePopup() => GameUIPopupManager.Instance.Hide(Popup.ExitGameConfirmPopup);

    /// <summary>Whoever has something to do before the end, the lobby first of all, hears of it there.</summary>
    private void EventConfirm() => Application.Quit();
}
