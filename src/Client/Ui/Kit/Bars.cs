using Wadi.Engine;

namespace Wadi.Client;

public enum BarLook
{
    /// <summary>On its way.</summary>
    Blue,

    /// <summary>Full, or ready for an upgrade.</summary>
    Green,
    Orange,
    Red,
    Elixir,
    Gold,
}

/// <summary>A bar with figures on it.</summary>
public sealed class CountBar : ProgressBar
{
    private BarLook _look;

    public CountBar(string text = "", BarLook look = BarLook.Blue)
    {
        (_look, Wall, Light) = (look, 1.5f, 2);
        Label = new(text) { Fit = LabelFit.Shrink, MaxLines = 1 };
        Children.Add(Label);
        Size = new(138, 24);
    }

    public Label Label { get; }

    public BarLook Look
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
        Label.At = Area.Middle;
        Label.Size = new(Width - 12, Height);
        Label.Style = TextStyles.Small.At(MathF.Round(Height * 0.8f));
    }

    private void Dress()
    {
        bool isThick = Height > 29;
        Well = isThick ? "BarThick" : "Bar";
        Fill = (isThick ? "FillThick" : "Fill") + _look;
    }
}

/// <summary>How much the player has of something, with its picture and a button to get more.</summary>
public sealed class Counter : Sprite
{
    public Counter(string icon, string amount) : base("Counter")
    {
        Label.Text = amount;
        Icon = new Sprite(icon).FitInto(new(54, 54));
        Icon.Parts.Add(new Anchor { To = this, Right = (1, Icon.Width / 2 - 12) });
        Plus.Parts.Add(new Anchor { To = this, Left = (0, 6 - Plus.Width / 2) });
        Children.Add(Label);
        Children.Add(Icon);
        Children.Add(Plus);
        Size = new(192, 34);
    }

    public Label Label { get; } = new("", TextStyles.Number.At(24)) { Fit = LabelFit.Shrink, MaxLines = 1 };
    public Sprite Icon { get; }
    public Knob Plus { get; } = new("Plus");

    protected override void OnResized()
    {
        Label.At = Area.Middle;
        Label.Size = new(Width - 62, Height);
    }
}
