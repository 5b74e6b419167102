namespace Wadi.Rules;

/// <summary>What a scripted opponent waits for besides the time.</summary>
public enum DeployWhen { NONE, KING_TOWER_FIRST_ATTACKED }
