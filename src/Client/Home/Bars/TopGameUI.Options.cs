using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Home;

// The bubble beside a player's name.
public sealed partial class TopGameUI
{
    private readonly ScreenTipbox screenTipbox = new();

    /// <summary>Offers what can be done about a player whose name was tapped on a page.</summary>
    /// <param name="parent">What was tapped.</param>
    /// <param name="newPos">The point beside the name to which the bubble shows, as the pages' camera sees it.</param>
    public void ShowTipbox(SceneObject parent, long inputUserId, string inputUserName, long inputClanId, Vector3 newPos, bool showBtnMute = false)
    {
        // One's own challenge has to be answered first.
        if (!ScrollerManager.Instance.IsLocked(PageLock.Challenge))
            screenTipbox.SetContent(parent, inputUserId, inputUserName, inputClanId, camera.FromOther(ScrollerManager.Instance.camera, newPos), showBtnMute);
    }
}
