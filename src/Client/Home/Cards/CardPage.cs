namespace Wadi.Client;

/// <summary>The player's decks and cards.</summary>
public sealed class CardPage : BasePage
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Room.Children.Add(new ComingSoon("Cards", "Text_Cards", "Soon_Cards"));
    }
}
