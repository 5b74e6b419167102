using Wadi.Client.Lobby;
using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The player's friends find another game of the player's until now. Shall it be this one?</summary>
public sealed class FacebookAlertPopup() : QuestionPopup(Popup.FacebookAlertPopup, "Friends_Alert_Title", "Friends_Alert", "Friends_Alert_Yes", "BtnCancel"), IShows<FriendsToMove>
{
    private string _token = "";

    public void SetContent(FriendsToMove friends) => _token = friends.Token;

    protected override void EventConfirm()
    {
        LobbyConnection.Instance.LinkFacebook(_token);
        popupManager.Hide(Popup.FacebookAlertPopup);
    }
}

/// <summary>The player has come back from the browser without signing in.</summary>
public sealed class FacebookErrorPopup : BasePopup
{
    private readonly TextButton btnOk = new TextButton("").Says("Text_Ok");

    public FacebookErrorPopup()
    {
        frame = SmallPopup.Make(new PopupFrame().Says("Text_Disconnected"), SmallPopup.Words("").Says("Friends_Error"), SmallPopup.Answers(btnOk));
        btnOk.Clicked.Add(OnCloseEvent);
    }

    public override Popup GetPopupType() => Popup.FacebookErrorPopup;
}
