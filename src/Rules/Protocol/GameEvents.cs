namespace Wadi.Rules;

/// <summary>Events of the game to come, under "evts".</summary>
public enum FutureGameEvents { NONE, MAD_DEALS }

/// <summary>Events of the game that run now, under "events".</summary>
public enum GameEventTypeEnum { NONE = 0, MAD_DEALS = 1, LEGENDARY_BANNER = 3, EPIC_BANNER = 4 }
