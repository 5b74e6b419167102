using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>The player turns to something else than a card.</summary>
public sealed record UnSelectAllCardsEvent : BaseUIEvent;

/// <summary>The replay channel has been reached, or is being left.</summary>
public sealed record TiviAnimationEvent : BaseUIEvent;
public sealed record HideTiviAnimationEvent : BaseUIEvent;
