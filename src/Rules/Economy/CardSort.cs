namespace Wadi.Rules;

/// <summary>The orders in which a player can see the own cards.</summary>
public enum CardSort { ByArena, ByElixir, ByRarity, Total }
