using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>The player turns to something else than a card.</summary>
public sealed class UnSelectAllCardsEvent : BaseUIEvent;

/// <summary>The replay channel has been reached, or is being left.</summary>
public sealed class TiviAnimationEvent : BaseUIEvent;
public sealed class HideTiviAnimationEvent : BaseUIEvent;
