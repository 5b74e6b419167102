namespace Wadi.Rules;

/// <summary>Whose side something is on. Each device has its own player at the bottom.</summary>
public enum ObjectTeam
{
    Invalid = 0,
    PlayerTeam = 1,
    OpponentTeam = 2,
}

public static class ObjectTeams
{
    /// <summary>The side that it fights; whoever is on no side fights none.</summary>
    public static ObjectTeam Enemy(this ObjectTeam team) => team switch
    {
        ObjectTeam.PlayerTeam => ObjectTeam.OpponentTeam,
        ObjectTeam.OpponentTeam => ObjectTeam.PlayerTeam,
        _ => team,
    };
}
