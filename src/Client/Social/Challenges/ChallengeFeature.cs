using Wadi.Client.Ui;

namespace Wadi.Client.Social;

/// <summary>Battles between friends.</summary>
public sealed class ChallengeFeature : Feature;
