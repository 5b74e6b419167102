namespace Wadi.Client.Home;

/// <summary>Cards, chests and gold for sale.</summary>
public sealed class ShopPage : BasePage
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Room.Children.Add(new ComingSoon("Shop", "Text_Shop", "Soon_Shop"));
    }

    /// <summary>Leads to where pearls are found.</summary>
    public void MoveToGemTab() => GameUIManager.Instance!.MoveToPage(Pages.Shop, immediate: false);
}
