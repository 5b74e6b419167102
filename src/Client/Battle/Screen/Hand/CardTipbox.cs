using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>A bubble over a card in the hand that says what it is and does, as long as a finger rests on it.</summary>
public sealed class CardTipbox : Component
{
    private const int MostRows = 3;
    private const float Width = 250, RowHeight = 30, Above = 92;

    private readonly Sprite _bubble = new("Bubble") { Pivot = Pivot.Bottom }, _tail = new("BubbleTail");
    private readonly Label _name = new("", TextStyles.Strong) { Size = new(Width - 30, 28), Fit = LabelFit.Shrink, MaxLines = 1 };
    private readonly TipRow[] _rows = new TipRow[MostRows];

    protected override void OnCreated()
    {
        Parts.Add(new Panel { Depth = 50 });
        _tail.Object.LocalScale = new(1, -1, 1);
        _bubble.Children.Add(_name);
        for (int i = 0; i < MostRows; i++) _bubble.Children.Add(_rows[i] = new(i));
        Children.Add([_bubble, _tail]);
        Object.Active = false;
    }

    /// <param name="card">At its level; for the mirror what it repeats.</param>
    public void Show(BaseCardLevelReference card, float x)
    {
        if (card.unitLevelReference is not { } unit) return;
        Statistic[] statistics = card.cardReference.miniStatistic;
        int rows = Math.Min(MostRows, statistics.Length);
        float height = 48 + rows * RowHeight;
        // Near the edge the bubble keeps inside the window, and only its tail points at the card.
        float edge = (InterfaceCamera.Width - Width) / 2 - 10;
        _bubble.Size = new(Width, height);
        _bubble.At = new(Math.Clamp(x, -edge, edge), Above);
        _tail.At = new(x, Above - _tail.Height / 2);
        _name.Text = Application.Texts.Get($"Card_{card.cardReference.cardName}_Name");
        _name.At = new(0, height - 26);
        for (int i = 0; i < MostRows; i++)
        {
            _rows[i].Object.Active = i < rows;
            if (i < rows) _rows[i].Show(CardStatistic.Describe(statistics[i], card, unit, null), height - 56 - i * RowHeight);
        }
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    private sealed class TipRow(int index) : Widget
    {
        private readonly Sprite _icon = new() { At = new(-96, 0) };
        private readonly Label _title = new("", TextStyles.Note) { At = new(-78, 0), Pivot = Pivot.Left, Size = new(110, 22), Fit = LabelFit.Shrink, MaxLines = 1 };
        private readonly Label _value = new("", TextStyles.Strong.At(20)) { At = new(108, 0), Pivot = Pivot.Right, Size = new(74, 24), Fit = LabelFit.Shrink, MaxLines = 1 };

        public void Show(CardStatistic statistic, float y)
        {
            At = new(0, y);
            _icon.Source = statistic.Icon;
            _icon.FitInto(new(26));
            (_title.Text, _value.Text) = (statistic.Title, statistic.Value);
        }

        protected override void OnCreated()
        {
            Name = $"Row {index}";
            Children.Add([_icon, _title, _value]);
        }
    }
}
