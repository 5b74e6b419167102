namespace Wadi.Studio;

/// <summary>
/// What a figure does: the code that stands in its clips' names, its frames, and the pose at each time from 0 to 1. A loop
/// ends where it began; what happens once shows its last moment at 1.
/// </summary>
internal sealed record Move(string Code, int Frames, float Rate, Func<float, Pose> At)
{
    public bool Loops { get; init; } = true;

    public Pose Frame(int number) => At(number / (float)(Loops ? Frames : Frames - 1));
}

/// <summary>Somebody or something that fights: how it looks in any pose, and what it can do.</summary>
internal abstract class Figure
{
    public string Name => GetType().Name;

    /// <summary>How many interface units high one of its own measures is drawn. People are about two measures high.</summary>
    public virtual float Scale => 38;

    /// <summary>Nine drawn directions from the back over the left to the front, or five.</summary>
    public virtual int Directions => 9;

    public abstract IReadOnlyList<Move> Moves { get; }

    /// <summary>The figure on the ground at the origin, looking along +z.</summary>
    public abstract void Build(Sculpture clay, Pose pose);

    /// <summary>
    /// How far the figure is turned for a drawn direction. The ground is seen from above at a slant, so that somebody who
    /// shall walk slantwise on the screen has to turn a little less.
    /// </summary>
    public float Turn(int direction)
    {
        float onScreen = MathF.PI * (Directions - direction) / (Directions - 1);
        float slant = MathF.Sin(float.DegreesToRadians(Camera.BattleTilt));
        return -float.RadiansToDegrees(MathF.Atan2(MathF.Sin(onScreen) * slant, MathF.Cos(onScreen)));
    }
}
