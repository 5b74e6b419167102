using Wadi.Client.Lobby;
using Wadi.Rules;

namespace Wadi.Client.Account;

// The three decks. Their cards are the very objects of the found ones.
public sealed partial class AccountManager
{
    public const int Decks = 3;

    private readonly List<PlayerCard>[] _decks = [[], [], []];

    /// <summary>The deck that the player goes into battle with.</summary>
    public int currentDeck { get; set; }

    public List<PlayerCard>? GetDeckById(int deckIndex) => _decks.ElementAtOrDefault(deckIndex);
    public List<PlayerCard> GetCurrentDeck() => GetDeckById(currentDeck) ?? _decks[0];
    public PlayerCard? GetPlayerCardInCurrentDeck(CardType cardType) => GetCurrentDeck().Find(card => card.cardType == cardType);

    /// <summary>Puts a card into a deck, in the place of another, which goes where the first one lay.</summary>
    public void ReplaceDeckCard(PlayerCard cardReplace, PlayerCard cardToBeReplace, int deckIndex, int cardPositionIndex)
    {
        if (GetDeckById(deckIndex) is not { } deck || GetCardCollection(deckIndex) is not { } collection) return;
        int from = collection.IndexOf(cardReplace);
        if (from < 0 || deck.ElementAtOrDefault(cardPositionIndex) != cardToBeReplace) return;
        (deck[cardPositionIndex], collection[from]) = (cardReplace, cardToBeReplace);
        Send(deckIndex);
    }

    /// <summary>Gives a deck the cards of another player's, in the same order. The player must have them all.</summary>
    public void CopyDeck(int deckIndex, IReadOnlyList<PlayerCard> newDeck)
    {
        if (GetDeckById(deckIndex) is not { } deck || GetCardCollection(deckIndex) is not { } collection) return;
        for (int i = 0; i < Math.Min(newDeck.Count, deck.Count); i++)
        {
            CardType wanted = newDeck[i].cardType;
            int inDeck = deck.FindIndex(card => card.cardType == wanted), beside = collection.FindIndex(card => card.cardType == wanted);
            if (inDeck >= 0) (deck[i], deck[inDeck]) = (deck[inDeck], deck[i]);
            else if (beside >= 0) (deck[i], collection[beside]) = (collection[beside], deck[i]);
        }
        Send(deckIndex);
    }

    private void Send(int deckIndex)
    {
        LobbyConnection.Instance.UpdateDeck(deckIndex, [.. _decks[deckIndex].Select(static card => (int)card.cardType)]);
        Tell(AccountPart.Cards);
    }
}
