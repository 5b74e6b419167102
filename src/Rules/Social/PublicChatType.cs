namespace Wadi.Rules;

/// <summary>What is said to all players, under "cty".</summary>
public enum PublicChatType { MESSAGE, EMOTION, ANNOUNCEMENT }
