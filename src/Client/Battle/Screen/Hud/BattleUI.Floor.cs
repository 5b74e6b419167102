using System.Numerics;
using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

// The field under the finger: whoever has tapped a card can set it down there, at once or after looking round with it.
public sealed partial class BattleUI
{
    /// <summary>A finger is down that has not begun to drag.</summary>
    private bool isUsingPress;

    /// <summary>It has been taken away, not lifted: nothing may come of it.</summary>
    private bool IsFingerTaken => Application.Input.Current is { IsCancelled: true };

    private TapTrigger MakeFloor()
    {
        var floor = new TapTrigger { Pressed = { OnFloorPress }, Released = { OnFloorRelease } };
        floor.DragStarted += OnFloorDragStart;
        floor.Dragged += OnFloorDrag;
        floor.DragEnded += OnFloorDragEnd;
        return floor;
    }

    private void OnFloorPress()
    {
        if (!IsAcceptingInput) return;
        isUsingPress = true;
        PickUp();
    }

    private void OnFloorRelease()
    {
        if (battleChatUI.isOpen)
        {
            // A touch beside the open list only closes it.
            battleChatUI.HideChatList();
            isUsingPress = false;
        }
        if (!IsAcceptingInput || !isUsingPress) return;
        isUsingPress = false;
        if (selectedCard != null) SetDown();
        else if (State.battleStarted && !IsFingerTaken)
        {
            HUD.Instance.ShowTextWithBackground(Application.Texts.Get("Text_No_Card_Selected"), Palette.TooDear, Application.Input.Current?.Position ?? default);
            SfxManager.Instance.PlayUISound(UISoundType.SPELL_NOT_READY);
        }
    }

    private void OnFloorDragStart()
    {
        isUsingPress = false;
        if (IsAcceptingInput) PickUp();
    }

    private void OnFloorDrag(Vector2 delta)
    {
        if (IsAcceptingInput) selectedCard?.dragDropCard.OnDragDropMove(delta);
    }

    private void OnFloorDragEnd()
    {
        if (IsAcceptingInput) SetDown();
    }

    private void SetDown()
    {
        if (IsFingerTaken) selectedCard?.dragDropCard.OnDragDropCancel();
        else selectedCard?.dragDropCard.OnDragDropRelease(null);
    }

    private void PickUp()
    {
        if (!battleChatUI.isOpen) selectedCard?.dragDropCard.OnDragDropStart();
    }
}
