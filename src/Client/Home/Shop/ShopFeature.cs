using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The shop, and the window for missing money.</summary>
public sealed class ShopFeature : Feature
{
    public override IEnumerable<BasePopup> Popups() => [new NotEnoughResourcePopup()];

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("shop/not-enough", static () => GameUIPopupManager.Instance.Show(
            Popup.NotEnoughResource, new MissingMoney(PurchaseType.UPGRADE_CARD, 14_280, static _ => true))),
        ("shop/not-enough-pearls", static () => GameUIPopupManager.Instance.Show(Popup.NotEnoughResource, new MissingMoney())),
    ];
}
