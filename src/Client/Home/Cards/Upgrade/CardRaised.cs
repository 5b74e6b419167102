using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>A card of the player's that has just reached another level.</summary>
/// <param name="Copies">Those that are left.</param>
/// <param name="Grown">What has become more by it, as it was before.</param>
/// <param name="Experience">What the player has earned, still to be seen.</param>
public sealed record CardRaised(CardType Type, int Level, int Copies, IReadOnlyList<CardStatistic> Grown, Airborne? Experience = null);
