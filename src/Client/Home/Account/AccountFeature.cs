using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>The player's name, language and devices.</summary>
public sealed class AccountFeature : Feature;
