namespace Wadi.Rules;

/// <summary>Which of the enemy's princess towers still stand, and so which halves of its side stay closed.</summary>
public enum BlockAreaType { OnlyCenterTower, Left, Right, BothLeftRight }
