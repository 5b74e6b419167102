using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Popup that can be a step of the tutorial. It says which of its buttons a new player should tap.</summary>
public interface ITutorialStep
{
    /// <summary>
    /// The button to highlight. Null if the player has nothing to tap here. The tutorial then waits until the popup has closed.
    /// </summary>
    Widget? ButtonToHighlight { get; }
}
