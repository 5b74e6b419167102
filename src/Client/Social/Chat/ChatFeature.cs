using Wadi.Client.Ui;

namespace Wadi.Client.Social;

/// <summary>What is said in the clan and to everybody.</summary>
public sealed class ChatFeature : Feature;
