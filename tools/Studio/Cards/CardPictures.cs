namespace Wadi.Studio;

/// <summary>The pictures of all cards, made to lie under their frames.</summary>
internal static class CardPictures
{
    public static Group Group { get; } = new("cards", 2,
        [.. TroopCards.All.Concat(SpellCards.All).Concat(BuildingCards.All).Select(portrait => portrait.Sketch)]);
}
