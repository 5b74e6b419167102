namespace Wadi.Client.Ui;

/// <summary>Asks before the player leaves the game.</summary>
public sealed class ExitGameConfirmPopup() : QuestionPopup(Popup.ExitGameConfirmPopup, "Exit_Title", "Exit_Question", "Exit_Leave", "Exit_Stay")
{
    /// <summary>Whoever has something to do before the end, the lobby first of all, hears of it there.</summary>
    protected override void EventConfirm() => Application.Quit();
}
