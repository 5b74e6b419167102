using Wadi.Client.Ui;

namespace Wadi.Client.Home;

/// <summary>Quests of the day and achievements.</summary>
public sealed class QuestFeature : Feature;
