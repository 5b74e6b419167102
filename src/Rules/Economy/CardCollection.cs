namespace Wadi.Rules;

/// <summary>What came of cards that somebody was given.</summary>
/// <param name="GoldConverted">What the copies that found no room are worth.</param>
/// <param name="OldQuantity">Copies held before.</param>
public readonly record struct AddedCards(PlayerCard Card, int GoldConverted, int OldQuantity, bool IsNew);

/// <summary>How the cards of a player grow in number, and what makes a deck.</summary>
public static class CardCollection
{
    /// <summary>
    /// Adds copies of a card. Those beyond what it can hold turn into gold, which the caller pays out; only the very
    /// first delivery knows no limit.
    /// </summary>
    public static AddedCards Add(ICollection<PlayerCard> found, CardType type, int quantity)
    {
        if (found.FirstOrDefault(held => held.cardType == type) is not { } card)
        {
            card = new(type, 1, quantity, CardStatus.New, isNewUnlock: true);
            found.Add(card);
            return new(card, 0, 0, IsNew: true);
        }
        int before = card.currentCardNumber, gold = 0;
        card.currentCardNumber += quantity;
        card.isNewUnlock = false;
        if (card.cardRef is { } row)
        {
            int surplus = card.currentCardNumber - Economy.GetMaxCardPlayerCanKeep(row.rarity, card.currentCardLevel);
            if (surplus > 0)
            {
                gold = Economy.ConvertExcessCardToGold(row.rarity, surplus);
                card.currentCardNumber -= surplus;
            }
        }
        return new(card, gold, before, IsNew: false);
    }

    /// <summary>A new card joins a deck that is not full yet.</summary>
    /// <returns>Whether there was room.</returns>
    public static bool Join<T>(ICollection<T> deck, T card)
    {
        if (deck.Count >= GameConstants.MAX_CARD_IN_DECK) return false;
        deck.Add(card);
        return true;
    }

    /// <summary>Whether these cards make a deck: all held, none twice, and as many as there can be.</summary>
    public static bool IsDeck(IReadOnlyCollection<int> cards, IReadOnlyCollection<PlayerCard> found) =>
        cards.Count == Math.Min(found.Count, GameConstants.MAX_CARD_IN_DECK)
        && cards.Distinct().Count() == cards.Count
        && cards.All(type => found.Any(card => (int)card.cardType == type));
}
