using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>A card: its picture in the frame of its rarity, with the elixir that it costs.</summary>
public sealed class CardPicture : Widget
{
    public CardPicture(BaseCardReference card)
    {
        Card = card.type;
        var frame = new Sprite($"CardFrame{card.rarity}");
        Size = frame.Size;
        Cost = Mark.Cost($"{card.manaCost}");
        Cost.At = new(-46, 62);
        Children.Add([new Sprite(card.spriteName), frame, Cost]);
    }

    public CardType Card { get; }
    public Mark Cost { get; }
}
