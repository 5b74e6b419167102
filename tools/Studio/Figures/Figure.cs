namespace Wadi.Studio;

/// <summary>
/// Something a figure does: the code that stands in its clips' names, its frames, and the pose at each time from 0 to 1. A
/// loop is back at its beginning when its time is over; what happens once, or there and back, shows its last pose at 1.
/// </summary>
internal sealed record Move(string Code, int Frames, float Rate, Func<float, Pose> At, string Wrap = "loop")
{
    /// <summary>The frame in which a blow lands or a shot leaves.</summary>
    public int? Hit { get; init; }

    /// <summary>What its clips' names begin with, if not with the figure's.</summary>
    public string? Prefix { get; init; }

    public Pose Frame(int number) => At(number / (float)(Wrap == "loop" ? Frames : Frames - 1));
}

/// <summary>A move that needs no pictures of its own: it shows those of another, from one frame to the end.</summary>
internal sealed record Replay(string Code, string Of, int First = 0, string Wrap = "loop");

/// <summary>Somebody or something that fights: how it looks in any pose, and what it can do.</summary>
internal abstract class Figure
{
    private const int Steps = 8, BlowFrames = 8, Blow = 4, Breaths = 4;

    /// <summary>Feet hurry a little more than the ground asks for, which looks lively; and nobody moves like a clock.</summary>
    private const float Haste = 1.4f, SlowestSteps = 6.5f;

    public string Name => GetType().Name;

    /// <summary>How many interface units high one of its own measures is drawn. People are about two measures high.</summary>
    public float Scale { get; protected init; } = 38;

    /// <summary>Nine drawn directions from the back over the left to the front, or five.</summary>
    public int Directions { get; protected init; } = 9;

    /// <summary>Whether it carries a shield that can be struck away, and so is a part of its own.</summary>
    public bool HasShield { get; protected init; }

    public abstract IReadOnlyList<Move> Moves { get; }

    public virtual IReadOnlyList<Replay> Replays => [];

    /// <summary>Who flies does so at rest too, and for a moment when others would walk.</summary>
    protected static IReadOnlyList<Replay> HoveringReplays { get; } = [new("i", "f"), new("w", "f")];

    /// <summary>The figure on the ground at the origin, looking along +z.</summary>
    public abstract void Build(Sculpture clay, Pose pose);

    /// <summary>
    /// How far the figure is turned for a drawn direction. The ground is seen from above at a slant, so that somebody who
    /// shall walk slantwise on the screen has to turn a little less.
    /// </summary>
    public static float Turn(int direction, int directions)
    {
        float onScreen = MathF.PI * (directions - direction) / (directions - 1);
        float slant = MathF.Sin(float.DegreesToRadians(Camera.BattleTilt));
        return -float.RadiansToDegrees(MathF.Atan2(MathF.Sin(onScreen) * slant, MathF.Cos(onScreen)));
    }

    /// <param name="more">What this figure does besides as it walks.</param>
    protected Move Walk(Pose stance, float stride = 0.2f, float lift = 0.2f, float bounce = 0.07f, float swing = 0.1f, int frames = Steps,
        Func<float, Pose>? more = null) => new("w", frames, StepRate(stride, frames),
            time => Motion.Walk(stance, time, stride, lift, bounce, swing) + (more?.Invoke(time) ?? default));

    /// <summary>So many frames a second that feet, which swing that far to both sides, keep up with the ground.</summary>
    protected float StepRate(float stride, int frames = Steps) =>
        MathF.Max(SlowestSteps, MathF.Round(frames * Haste * GameTables.SpeedOf(Name) * Film.InterfaceToWorld / (4 * stride * Scale), 1));

    /// <summary>A frame for each key pose that counts: winding up, holding, striking in the frame of the hit, and coming back to rest.</summary>
    protected Move Attack(Pose rest, Pose drawn, Pose struck) => new("a", BlowFrames, Blow / GameTables.UntilHit(Name), time => Motion.Through(time * 7,
        (0, rest), (2, drawn), (3, drawn), (4, struck), (5, struck), (7.5f, rest)), "once")
    { Hit = Blow };

    protected static Move Idle(Pose rest) => new("i", Breaths, 5, time => Motion.Breathe(rest, time), "pingpong");
}
