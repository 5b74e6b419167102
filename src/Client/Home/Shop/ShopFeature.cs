using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The shop, and the window for missing money.</summary>
public sealed class ShopFeature : Feature;
