using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>The player's decks and cards.</summary>
public sealed class CardPage : BasePage
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Room.Children.Add(new ComingSoon("Cards", "Text_Cards", "Soon_Cards"));
        EventManager.Instance.AddListener<UnSelectAllCardsEvent>(OnUnSelectAllCards);
    }

    // There are no cards to let go of yet.
    private void OnUnSelectAllCards(UnSelectAllCardsEvent e) { }
}
