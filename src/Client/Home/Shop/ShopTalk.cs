using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>What the merchants say in several places.</summary>
internal static class ShopTalk
{
    public static void Say(string key, params object?[] arguments) => HUD.Instance.ShowText(Application.Current.Texts.Get(key, arguments), Rgba.White);

    /// <summary>The diver knows where there are some.</summary>
    public static void LackPearls()
    {
        GameUIPopupManager.Instance.Show(Popup.NotEnoughResource, new MissingMoney());
        Say("Text_Not_Enough_Pearls");
    }

    /// <summary>A card has been bought.</summary>
    public static void Thank(BaseCardReference card)
    {
        Say("Text_Buy_Card", Utils.GetCardName(card));
        Utils.PlayPurchaseSuccessSound(card.rarity);
    }
}
