using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>Says what something is for that a player has. It hangs below the place that is tapped for it.</summary>
public sealed class UITopBarTipbox : BaseTipBox
{
    private const float Wide = 250, Corner = 44, Tail = 16;

    /// <param name="trigger">The place that is tapped.</param>
    /// <param name="side">Where the bubble has room: 1 to the right, -1 to the left, 0 on both sides.</param>
    public UITopBarTipbox(string key, Widget trigger, int side = 0)
    {
        // However many lines there are, its upper edge stays where it is.
        var bubble = new Bubble("") { Pivot = Pivot.Top, Label = { Fit = LabelFit.Grow, Width = Wide } };
        bubble.Label.Says(key);
        float reach = side * (bubble.Width / 2 - Corner);
        (bubble.At, bubble.TailAt) = (new(reach, -Tail), -reach);
        Children.Add(bubble);
        (At, triggerParent) = (new(0, -trigger.Height / 2), trigger.Object);
        trigger.Parts.Add(new TapTrigger { Clicked = { Toggle } });
        trigger.Children.Add(this);
    }
}
