using Wadi.Engine;

namespace Wadi.Client.Ui;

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
    private readonly BarLook _look;

    public CountBar(string text = "", BarLook look = BarLook.Blue)
    {
        (_look, Wall, Light) = (look, 1.5f, 2);
        Label = new(text) { Fit = LabelFit.Shrink, MaxLines = 1 };
        Children.Add(Label);
        Size = new(138, 24);
    }

    public Label Label { get; }

    protected override void OnResized()
    {
        bool isThick = Height > 29;
        Well = isThick ? "BarThick" : "Bar";
        Fill = (isThick ? "FillThick" : "Fill") + _look;
        Label.At = Area.Middle;
        Label.Size = new(Width - 12, Height);
        Label.Style = TextStyles.Small.At(MathF.Round(Height * 0.8f));
    }
}
