namespace Wadi.Rules;

public enum CardStatus { Active, Locked, New }

/// <summary>A card that somebody holds, or can still find.</summary>
public sealed class PlayerCard(CardType cardType, int currentCardLevel, int currentCardNumber, CardStatus cardStatus, bool isNewUnlock)
{
    public CardType cardType { get; } = cardType;
    public int currentCardLevel { get; private set; } = currentCardLevel;

    /// <summary>Copies held towards the next level.</summary>
    public int currentCardNumber { get; set; } = currentCardNumber;
    public CardStatus cardStatus { get; set; } = cardStatus;
    public bool isNewUnlock { get; set; } = isNewUnlock;

    public BaseCardReference? cardRef => BaseCardReference.Get(cardType);

    /// <summary>The step that led to its level.</summary>
    public RarityLevelReference? rarityRef => cardRef is { } card ? RarityLevelReference.Get(card.rarity, currentCardLevel) : null;

    public void UpdateCardLevel(int level) => currentCardLevel = level;

    /// <summary>The player has looked at it.</summary>
    public void UpdateNewCardStatus() => cardStatus = CardStatus.Active;
}
