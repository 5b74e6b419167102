using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>A card: its picture in the frame of its rarity, with the elixir that it costs. It can be made another card at any time.</summary>
public sealed class CardPicture : Widget
{
    private readonly Sprite _picture = new(), _frame = new();

    public CardPicture()
    {
        Cost = Mark.Cost("");
        Cost.At = new(-46, 62);
        Children.Add([_picture, _frame, Cost]);
    }

    public CardPicture(BaseCardReference card) : this() => Show(card);

    public CardType Card { get; private set; }
    public Mark Cost { get; }

    public void Show(BaseCardReference card) => Show(card, card.spriteName, $"CardFrame{card.rarity}", $"{card.manaCost}");

    /// <summary>The mirror, with what it would repeat now, if there is anything.</summary>
    public void ShowMirror(BaseCardReference mirror, BaseCardReference? repeated)
    {
        if (repeated == null) Show(mirror, mirror.spriteName, $"CardFrame{mirror.rarity}", "?");
        else Show(mirror, repeated.spriteName, "Card_MagicMirror_Frame", $"{repeated.manaCost + 1}");
    }

    private void Show(BaseCardReference card, string picture, string frame, string cost)
    {
        Card = card.type;
        (_picture.Source, _frame.Source, Cost.Text) = (picture, frame, cost);
        _picture.Snap();
        _frame.Snap();
        Size = _frame.Size;
    }
}
