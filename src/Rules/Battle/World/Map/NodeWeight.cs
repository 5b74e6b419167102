namespace Wadi.Rules;

/// <summary>What the map file says of a tile.</summary>
public enum NodeType
{
    Normal = 0,
    Road_1 = 1,
    Road_2 = 2,
    Obstacle = 16,
    Building = 17,
    River = 32,
}

/// <summary>What a step onto a tile costs on top of its length. No tile is closed, some are only dear.</summary>
public enum NodeWeight
{
    Road = 0,
    Normal = 1,
    Obstacle = 16,
    Building = 17,

    /// <summary>Under a tower.</summary>
    HardTarget = 18,
    River = 32,
}
