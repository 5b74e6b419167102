using Wadi.Client.Account;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>The offers that have no room on the page.</summary>
public sealed class MoreOffersPopup : BasePopup
{
    private const float Scale = 0.89f, Gap = 38, Head = 62, Foot = 44;

    private readonly Widget offersGrid = new() { Size = default };

    public MoreOffersPopup()
    {
        frame = new PopupFrame("", RibbonLook.Gold) { Size = new(592, 452), Children = { offersGrid } }.Says("Shop_More");
        offersGrid.Parts.Add(new Follows(AccountPart.Shop, Fill));
    }

    public override Popup GetPopupType() => Popup.MoreOffersPopup;

    /// <summary>Each time it opens, and when an offer is bought or ends meanwhile.</summary>
    private void Fill()
    {
        while (offersGrid.Children.Count > 0) offersGrid.Children[0].Destroy();
        ShopOffer[] offers = [.. OfferManager.Running.Skip(GameConstants.MAXIMUM_OFFER_SHOWN_IN_SHOP_PAGE)];
        float step = SpecialOfferRewardPanel.High * Scale + Gap;
        frame.Height = Head + Foot + Math.Max(1, offers.Length) * step - Gap;
        float y = frame.Height / 2 - Head - SpecialOfferRewardPanel.High * Scale / 2;
        foreach (ShopOffer offer in offers)
        {
            SpecialOfferRewardPanel panel = SpecialOfferRewardPanel.Make(offer, Fill);
            (panel.At, panel.Object.Scale) = (new(0, y), Scale);
            offersGrid.Children.Add(panel);
            y -= step;
        }
    }
}
