using Wadi.Client.Ui;

namespace Wadi.Client.Social;

/// <summary>Who is best.</summary>
public sealed class RankingFeature : Feature;
