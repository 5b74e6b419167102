using Wadi.Client.Base;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>What the battle screen is opened with.</summary>
/// <param name="From">The screen that is left for it.</param>
/// <param name="Battle">Who fights, and where.</param>
public record BattleToShow(BattleType Type, ScreenType From, NetObject Battle);

/// <summary>A battle that has been fought.</summary>
/// <param name="Text">All that was played in it.</param>
/// <param name="Answer">The lobby's whole answer, to watch it again.</param>
public sealed record ReplayToShow(NetObject Battle, string Text, NetObject Answer) : BattleToShow(BattleType.REPLAY, ScreenType.Game, Battle);
