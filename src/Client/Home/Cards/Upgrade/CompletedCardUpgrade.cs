using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>Data of a card upgrade, for its animation.</summary>
/// <param name="RemainingCopies">Number of copies that are left after the upgrade.</param>
/// <param name="IncreasedValues">Values of the card that have grown, with their old numbers.</param>
/// <param name="Experience">The experience for the upgrade, which is not added to its counter yet.</param>
public sealed record CompletedCardUpgrade(
    CardType Type, int NewLevel, int RemainingCopies, IReadOnlyList<CardStatistic> IncreasedValues, RewardAnimation? Experience = null);
