using Wadi.Client.Ui;

namespace Wadi.Client.Battles;

/// <summary>The windows that can open over a battle.</summary>
public sealed class FightUIPopupManager(params BasePopup[] popups) : GameUIPopupManager(popups);
