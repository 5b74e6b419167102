using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Asks something that is answered with yes or no; closing it says no, too. What is done after a yes stands in <see cref="EventConfirm"/>.</summary>
public abstract class QuestionPopup : BasePopup
{
    private readonly Popup _type;

    protected readonly TextButton btnCancel = new(""), btnYes = new("", ButtonLook.Red) { Name = "Yes" };
    protected readonly Label question;

    /// <param name="title">This and the others by their keys in the tables of texts; what changes is said anew when it opens.</param>
    protected QuestionPopup(Popup type, string title, string question, string yes, string no)
        : this(type, new PopupFrame().Says(title), "", 0, [], question, yes, no) { }

    /// <param name="cloth">This, its height and the scene on it are as in <see cref="SmallPopup"/>.</param>
    protected QuestionPopup(Popup type, PopupFrame frame, string cloth, float stage, Widget[] scene, string question, string yes, string no)
    {
        _type = type;
        this.question = SmallPopup.Words("", lines: 3).Says(question);
        Widget answers = SmallPopup.Answers(btnCancel.Says(no), btnYes.Says(yes));
        this.frame = stage > 0 ? SmallPopup.Make(frame, cloth, stage, scene, this.question, answers) : SmallPopup.Make(frame, this.question, answers);
    }

    public override Popup GetPopupType() => _type;

    public override void Init(GameUIPopupManager popupManager)
    {
        base.Init(popupManager);
        frame.Close.Clicked.Set(EventClosePopup);
        btnCancel.Clicked.Set(EventClosePopup);
        btnYes.Clicked.Set(EventConfirm);
    }

    protected virtual void EventClosePopup() => popupManager.Hide(_type);
    protected abstract void EventConfirm();
}
