using System.Numerics;

namespace Wadi.Engine;

/// <summary>A corner, a side's middle or the centre.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class Pivots
{
    /// <summary>As shares of a rectangle, from its lower left corner.</summary>
    public static Vector2 Offset(this Pivot pivot) => new((int)pivot % 3 / 2f, 1 - (int)pivot / 3 / 2f);

    /// <summary>The same with left and right changed over.</summary>
    public static Pivot Turned(this Pivot pivot) => pivot + 2 - 2 * ((int)pivot % 3);
}
