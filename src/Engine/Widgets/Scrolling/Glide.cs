namespace Wadi.Engine;

/// <summary>
/// One axis of something that is pushed with the finger: it runs on with the speed it had, slows down, and is drawn back
/// where it has gone too far. All movement follows closed formulas, so that it is the same at every frame rate.
/// </summary>
internal struct Glide
{
    /// <summary>The share of speed lost in a second is 1 - e^-Friction: a push of 1000 units a second runs 500 on.</summary>
    private const float Friction = 2;

    /// <summary>How fast it is drawn back, without swinging: two thirds of the way in a fifth of a second.</summary>
    private const float Pull = 11;

    /// <summary>How far it follows the finger beyond its end: first about half as fast, then ever less, never a full view.</summary>
    private const float Give = 0.55f;

    /// <summary>Shares of the view below which nobody sees a movement: the way left, and the way in a second.</summary>
    private const float StillAt = 0.0003f, StillBelow = 0.01f;

    public float Position, Velocity;

    /// <summary>The ends between which it can rest, and how much of it shows at once.</summary>
    public float Low, High, View;

    public readonly float Nearest => Math.Clamp(Position, Low, Math.Max(Low, High));
    public readonly bool IsStill => Velocity == 0 && Position == Nearest;

    /// <summary>Follows the finger, with resistance beyond the ends.</summary>
    public void Drag(float way)
    {
        float end = Nearest, beyond = Position - end;
        // Where the finger would have taken it without resistance.
        float free = MathF.Abs(beyond) < View ? beyond / (Give * (1 - MathF.Abs(beyond) / View)) : beyond;
        Position = end + free + way;
        end = Nearest;
        beyond = Position - end;
        Position = end + beyond * Give / (MathF.Abs(beyond) * Give / View + 1);
    }

    public void Advance(float seconds)
    {
        // At most: in from beyond, across, out again, and back.
        for (int part = 0; part < 4 && seconds > 0 && !IsStill; part++)
        {
            float end = Nearest;
            bool isBeyond = Position != end || Velocity < 0 && Position <= Low || Velocity > 0 && Position >= High;
            seconds = isBeyond ? Return(end, seconds) : Run(seconds);
        }
        if (MathF.Abs(Velocity) > StillBelow * View || MathF.Abs(Position - Nearest) > StillAt * View) return;
        (Position, Velocity) = (Nearest, 0);
    }

    /// <summary>Slows down between the ends. Returns the time left when it reaches one.</summary>
    private float Run(float seconds)
    {
        float end = Velocity > 0 ? High : Low, way = end - Position, whole = Velocity / Friction;
        float time = MathF.Abs(whole) > MathF.Abs(way) ? -MathF.Log(1 - way / whole) / Friction : float.MaxValue;
        float lost = MathF.Exp(-Friction * Math.Min(time, seconds));
        Position = time <= seconds ? end : Position + whole * (1 - lost);
        Velocity *= lost;
        return Math.Max(0, seconds - time);
    }

    /// <summary>Comes back to an end as a critically damped spring does. Returns the time left when it flies past.</summary>
    private float Return(float end, float seconds)
    {
        float away = Position - end, push = Velocity + Pull * away;
        // Only a push inwards, harder than the spring's own, crosses the end.
        float time = away * push < 0 ? -away / push : float.MaxValue;
        float used = Math.Min(time, seconds), lost = MathF.Exp(-Pull * used);
        Position = time <= seconds ? end : end + (away + push * used) * lost;
        Velocity = (push - Pull * (away + push * used)) * lost;
        return Math.Max(0, seconds - time);
    }
}
