using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Gives its colour to a widget each frame, so that an animation can change it.</summary>
public sealed class WidgetColorAnimator : Component
{
    public Rgba color = Rgba.White;

    /// <summary>The widget on the same object unless given.</summary>
    public Widget? sprite;

    protected override void OnEnabled()
    {
        sprite ??= Get<Widget>();
        Paint();
    }

    protected override void OnUpdated() => Paint();

    private void Paint()
    {
        if (sprite.Alive() is { } widget && widget.Color != color) widget.Color = color;
    }
}
