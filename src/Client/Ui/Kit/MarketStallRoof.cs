using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Striped roof of a market stall, above popups that sell something. With an odd number of stripes, both ends are red.</summary>
public sealed class MarketStallRoof : Widget
{
    private const float StripeWidth = 44, StripeHeight = 74;

    public MarketStallRoof(int stripes)
    {
        Size = new(stripes * StripeWidth, StripeHeight);
        for (int i = 0; i < stripes; i++)
            Children.Add(new Sprite(i % 2 == 0 ? "AwningRed" : "AwningCream") { At = new((i - (stripes - 1) / 2f) * StripeWidth, 0), Depth = 1 });
    }
}
