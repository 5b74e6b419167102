using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The card collection.</summary>
public sealed class CardFeature : Feature;
