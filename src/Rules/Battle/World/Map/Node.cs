using System.Numerics;

namespace Wadi.Rules;

/// <summary>A small tile of the arena: column from the left, row from the bottom.</summary>
public readonly record struct Node(int xPos, int yPos)
{
    /// <summary>No tile at all, whichever side looks.</summary>
    public static readonly Node None = new(-1, -1);

    public bool IsEqual(Node another) => this == another;
    public Vector2 ToVector2() => new(xPos, yPos);
}
