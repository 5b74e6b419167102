using Wadi.Client.Ui;

namespace Wadi.Client.Battles;

/// <summary>The windows that can open over a battle.</summary>
public sealed class FightUIPopupManager(params BasePopup[] popups) : GameUIPopupManager(popups)
{
    /// <summary>There are none here.</summary>
    protected override void TellPages(bool isOpen) { }
}
