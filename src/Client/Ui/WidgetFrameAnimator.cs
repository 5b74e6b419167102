using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Hands a colour on to a widget at once.</summary>
public sealed class WidgetFrameAnimator : Component
{
    public Widget? widget;
    private Rgba _color = Rgba.White;

    public Rgba color
    {
        get => _color;
        set
        {
            _color = value;
            if (widget.Alive() is { } shown) shown.Color = value;
        }
    }
}
