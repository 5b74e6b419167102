using Wadi.Client.Ui;

namespace Wadi.Client.Social;

/// <summary>The player's own battles and mails.</summary>
public sealed class LogFeature : Feature;
