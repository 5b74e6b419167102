using Wadi.Client.Lobby;
using Wadi.Client.Ui;

namespace Wadi.Client.Social;

/// <summary>Asks before the player leaves the clan.</summary>
internal sealed class LeaveClanConfirmPopup() : QuestionPopup(
    Popup.LeaveClanConfirmPopup, new PopupFrame().Says("Clan_Leave_Question"), "OfferViolet", 232, Farewell.Make(), "Clan_Leave_Note", "Clan_Leave", "Clan_Stay")
{
    protected override void EventConfirm()
    {
        LobbyConnection.Instance.LeaveClan();
        EventClosePopup();
    }
}
