using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

public enum RibbonLook { Red, Teal, Blue, Gold, Violet }

/// <summary>A woven band with a title.</summary>
public sealed class Ribbon : Sprite
{
    // Stretched further than this, the weave of the shorter band would show it.
    private const float ShortEnd = 220;

    private readonly RibbonLook _look;

    public Ribbon(string title, RibbonLook look = RibbonLook.Red)
    {
        _look = look;
        Label = new(title) { Fit = LabelFit.Shrink, MaxLines = 1 };
        Children.Add(Label);
        Size = new(320, 50);
    }

    public Label Label { get; }

    protected override void OnResized()
    {
        Source = (Width > ShortEnd ? "Ribbon" : "RibbonShort") + _look;
        Label.At = Area.Middle + new Vector2(0, 2);
        Label.Size = new(Width - 36, Height);
        Label.Style = TextStyles.Title.At(MathF.Round(Height * 0.66f));
    }
}
