using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client;

public enum RibbonLook { Red, Teal, Blue, Gold, Violet }

/// <summary>A woven band with a title.</summary>
public sealed class Ribbon : Sprite
{
    // Stretched further than this, the weave of the shorter band would show it.
    private const float ShortEnd = 220;

    private RibbonLook _look;

    public Ribbon(string title, RibbonLook look = RibbonLook.Red)
    {
        _look = look;
        Label = new(title) { Fit = LabelFit.Shrink, MaxLines = 1 };
        Children.Add(Label);
        Size = new(320, 50);
    }

    public Label Label { get; }

    public RibbonLook Look
    {
        get => _look;
        set
        {
            _look = value;
            Dress();
        }
    }

    protected override void OnResized()
    {
        Dress();
        Label.At = Area.Middle + new Vector2(0, 2);
        Label.Size = new(Width - 36, Height);
        Label.Style = TextStyles.Title.At(MathF.Round(Height * 0.66f));
    }

    private void Dress() => Source = (Width > ShortEnd ? "Ribbon" : "RibbonShort") + _look;
}

/// <summary>
/// A frame with a title ribbon, a pointed crest behind it and a button to close it. What hangs in it is written as for
/// English.
/// </summary>
public sealed class PopupFrame : Widget
{
    private readonly Sprite _crest = new("PopupCrest");
    private readonly Frame _frame = new();

    public PopupFrame(string title = "", RibbonLook look = RibbonLook.Red)
    {
        Parts.Add(new MirrorsInArabic());
        Title = new(title, look);
        Children.Add(_crest);
        Children.Add(_frame);
        Children.Add(Title);
        Children.Add(Close);
        Close.Parts.Add(new Anchor { To = _frame, Right = (1, 9), Top = (1, 25) });
        Size = new(540, 600);
    }

    public Ribbon Title { get; }
    public Knob Close { get; } = new("Close");

    // Nothing behind it can be touched through it.
    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();

    protected override void OnResized()
    {
        Rect area = Area;
        _frame.Size = area.Size;
        _frame.At = area.Middle;
        _crest.At = new(area.Middle.X, area.EndY + _crest.Height / 2);
        Title.At = new(area.Middle.X, area.EndY - 14);
        Title.Width = area.Width - 130;
    }
}
