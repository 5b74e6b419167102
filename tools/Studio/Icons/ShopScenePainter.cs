namespace Wadi.Studio;

/// <summary>Pictures that only the shop's page uses: the closed market stall and a green background for offers.</summary>
internal static class ShopScenePainter
{
    public static AtlasDefinition Atlas { get; } = new("market", InterfacePainter.PixelsPerUnit,
    [
        ModelIconPainter.MakeIcon("Shop_Shut", 300, 12, BuildClosedMarketStall, 14),
        ShopPanelPainter.MakeOfferBackground("OfferGreen", Hue.FromRgb(0x7CC84A), Hue.FromRgb(0x2E7A46)),
    ]);

    /// <summary>Builds the closed market stall with a fennec that sleeps on the counter.</summary>
    private static void BuildClosedMarketStall(Sculpture clay)
    {
        MarketPlaceIconModels.BuildEmptyMarketStall(clay);
        clay.Lump(0.02f, new(0xB8763E, 0.2f, Pattern: Pattern.Planks)).Box(0, 1.04f, 0.2f, 0.72f, 0.34f, 0.04f);
        foreach (int side in new[] { -1, 1 }) clay.Lump(0.02f, Material.Gold).Box(side * 0.5f, 1.04f, 0.25f, 0.05f, 0.34f, 0.02f);
        // A rug that hangs over the counter.
        clay.Lump(0.01f, Material.Rug).Box(-0.3f, 0.56f, 0.5f, 0.24f, 0.24f, 0.02f).Paint(Material.Gold).Box(-0.3f, 0.38f, 0.5f, 0.3f, 0.03f, 0.1f)
            .Box(-0.3f, 0.68f, 0.5f, 0.3f, 0.02f, 0.1f);
        clay.Lump(0.02f, new(0xF6C07A, 0.15f)).Egg(0.12f, 0.76f, 0.5f, 0.1f, 0.055f, 0.09f).Egg(0.54f, 0.76f, 0.5f, 0.1f, 0.055f, 0.09f);
        using (clay.At(0.34f, 0.9f, 0.4f, roll: -6, scale: 0.52f)) FennecFaceModels.BuildHead(clay, new(0.1f, -0.2f, 0, HasClosedEyes: true));
    }
}
