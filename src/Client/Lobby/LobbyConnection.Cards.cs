using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Lobby;

// Cards and decks. The account has changed already when these are sent; the lobby checks and repeats it.
public sealed partial class LobbyConnection
{
    /// <param name="cardLevel">The new one.</param>
    /// <param name="cardQuantity">Copies that are left.</param>
    /// <param name="gemUsed">Gems that stood in for missing gold.</param>
    public void UpgradeCard(CardType cardType, int cardLevel, int cardQuantity, int gemUsed) => Report(
        ServerCommand.UPGRADE_CARD, new() { [ID] = (int)cardType, [LEVEL] = cardLevel, [QUANTITY] = cardQuantity, [PEARL] = gemUsed }, null, TakeBack);

    /// <summary>The player has looked at a new card.</summary>
    public void ChangeCardStatus(CardType cardType) => Report(ServerCommand.CHANGE_CARD_STATUS, new() { [ID] = (int)cardType });

    public void SetDeck(int deckIndex) => Report(ServerCommand.SET_DECK, new() { [ID] = deckIndex }, null, TakeBack);
    public void SetDeckSort(CardSort sortType) => Report(ServerCommand.SET_DECK_SORT, new() { [SORT] = (int)sortType });

    /// <param name="deckArr">Its cards in their order.</param>
    public void UpdateDeck(int deckIndex, int[] deckArr) => Report(ServerCommand.UPDATE_DECK, new() { [ID] = deckIndex, [DECK] = deckArr }, null, TakeBack);
}
