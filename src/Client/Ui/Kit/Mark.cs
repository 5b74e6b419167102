using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A number on something small: a level on its star, a cost on its drop, a badge.</summary>
public sealed class Mark : Sprite
{
    private Mark(string picture, string text, float size, float rise = 0) : base(picture)
    {
        Label = new(text, TextStyles.Number.At(size)) { At = new(0, rise), Fit = LabelFit.Shrink, MaxLines = 1, Size = new(Width - 6, Height) };
        Children.Add(Label);
    }

    public Label Label { get; }
    public string Text { get => Label.Text; set => Label.Text = value; }

    public static Mark Level(string number) => new("LevelStar", number, 27);
    public static Mark TeamLevel(string number, bool isOwn) => new(isOwn ? "LevelStarRed" : "LevelStarBlue", number, 23);
    public static Mark Cost(string elixir) => new("Elixir", elixir, 31, -6);

    /// <summary>Red for what waits for an answer, green for what can be improved.</summary>
    public static Mark Badge(string count, bool isRed = true) => new(isRed ? "BadgeRed" : "BadgeGreen", count, 18);
    public static Mark Tag(string word) => new("Tag", word, 17);
}
