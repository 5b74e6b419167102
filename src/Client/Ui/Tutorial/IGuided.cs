using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A window that can be a step of the guide: it says itself which of its buttons a new player should tap.</summary>
public interface IGuided
{
    /// <summary>Null when there is nothing to do here: the guide then waits until the window has closed.</summary>
    Widget? Lit { get; }
}
