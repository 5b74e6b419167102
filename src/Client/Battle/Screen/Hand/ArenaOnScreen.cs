using System.Numerics;

namespace Wadi.Client.Battles;

/// <summary>Where the arena shows on the screen, from the middle of its lower left tile to that of its upper right one.</summary>
public readonly record struct ArenaOnScreen(Vector2 BottomLeft, Vector2 TopRight)
{
    public static ArenaOnScreen Of(FightCamera camera) => new(camera.GetScreenBottomLeft(), camera.GetScreenTopRight());

    /// <summary>0 inside.</summary>
    public float DistanceTo(Vector2 screen) => Vector2.Distance(screen, Vector2.Clamp(screen, BottomLeft, TopRight));

    /// <summary>Where the hand lies, and not the arena any more.</summary>
    /// <param name="margin">That far below still counts as the arena.</param>
    public bool IsBelow(Vector2 screen, float margin) => screen.Y < BottomLeft.Y - margin;
}
