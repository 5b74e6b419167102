namespace Wadi.Rules;

/// <summary>Whose side something is on. Each device has its own player at the bottom.</summary>
public enum ObjectTeam
{
    Invalid = 0,
    PlayerTeam = 1,
    OpponentTeam = 2,
}
