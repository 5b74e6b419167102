using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>
/// Movements that all troops share and that are not drawn as clips: falling from the sky, rising out of the ground, jumping. They move the
/// objects "Body" and "Shadow".
/// </summary>
internal static class UnitAnimations
{
    /// <summary>Seconds until a log that falls from the sky starts to roll.</summary>
    public const float RollingLogFallSeconds = 0.467f;

    /// <summary>Height of the log during its fall. It bounces once on the ground.</summary>
    public static readonly Curve FallingLogHeightCurve = new(new(0, 90, 0, -60), new(0.35f, 0, -450, 120), new(0.41f, 5), new(RollingLogFallSeconds, 0, -120));

    private const string BodyObjectName = "Body", ShadowObjectName = "Shadow";

    public static readonly AnimationStateSet TroopAnimations = new()
    {
        // Sets both parts to visible, in case an earlier animation was interrupted.
        new AnimationState("IdleUnitAnimation") { Tracks = { AnimationTrack.Alpha(BodyObjectName, (0, 1)), AnimationTrack.Alpha(ShadowObjectName, (0, 1)) } },
        new AnimationState("FallingFromSky", 0.5f)
        {
            Tracks =
            {
                AnimationTrack.Y(BodyObjectName, new Curve(new(0, 90, 0, -120), new(0.2f, 0, -750))),
                AnimationTrack.Alpha(BodyObjectName, (0, 0), (0.06f, 1)),
                AnimationTrack.Scale(BodyObjectName, Curve.SmoothThrough((0, 0.9f), (0.2f, 0.95f), (0.26f, 1.22f), (0.36f, 0.95f), (0.46f, 1)),
                    Curve.SmoothThrough((0, 1.12f), (0.2f, 1.1f), (0.26f, 0.76f), (0.36f, 1.07f), (0.46f, 1))),
                AnimationTrack.Scale(ShadowObjectName, (0, 0.4f), (0.2f, 1)),
                AnimationTrack.Alpha(ShadowObjectName, (0, 0.2f), (0.2f, 1)),
            },
        },
        new AnimationState("FallingFromSkyLegend", 0.7f)
        {
            Tracks =
            {
                AnimationTrack.Y(BodyObjectName, new Curve(new(0, 150, 0, -500), new(0.15f, 0, -1400), new(0.32f, 16), new(0.46f, 0, -200))),
                AnimationTrack.Alpha(BodyObjectName, (0, 0), (0.04f, 1)),
                AnimationTrack.Scale(BodyObjectName, Curve.SmoothThrough((0.15f, 0.9f), (0.2f, 1.35f), (0.32f, 0.94f), (0.46f, 1.1f), (0.6f, 1)),
                    Curve.SmoothThrough((0.15f, 1.15f), (0.2f, 0.62f), (0.32f, 1.08f), (0.46f, 0.92f), (0.6f, 1))),
                AnimationTrack.Scale(ShadowObjectName, (0, 0.3f), (0.15f, 1)),
                AnimationTrack.Alpha(ShadowObjectName, (0, 0), (0.15f, 1)),
            },
        },
        new AnimationState("AppearFromGround", 0.6f) { Tracks = { MakeRiseTrack(0.35f, 0.6f), AnimationTrack.Alpha(ShadowObjectName, (0, 0), (0.4f, 1)) } },
        new AnimationState("MinerAppearAnimation", 0.5f)
        {
            Tracks = { MakeRiseTrack(0.25f, 0.5f), AnimationTrack.Y(BodyObjectName, (0, 0), (0.2f, 24), (0.4f, 0)),
                AnimationTrack.Alpha(ShadowObjectName, (0, 0), (0.3f, 1)) },
        },
        // The length is 1 second. The speed is adjusted to the duration of the jump.
        new AnimationState("JumpAnimation", 1)
        {
            Tracks = { AnimationTrack.Y(BodyObjectName, (0, 0), (0.5f, 30), (1, 0)), AnimationTrack.Scale(ShadowObjectName, (0, 1), (0.5f, 0.7f), (1, 1)) },
        },
        new AnimationState("ColorChange", 0.9f)
        {
            Tracks = { AnimationTrack.Scale(BodyObjectName, (0, 1), (0.15f, 1.1f), (0.3f, 1), (0.45f, 1.14f), (0.6f, 1.02f), (0.75f, 1.2f), (0.9f, 1.1f)) },
        },
        new AnimationState("Reload", 0.8f) { Tracks = { AnimationTrack.Rotation(BodyObjectName, (0, 0), (0.15f, 9), (0.4f, -9), (0.62f, 5), (0.8f, 0)) } },
        new AnimationState("FallingPipeUpFixPart1", RollingLogFallSeconds) { Tracks =
            { AnimationTrack.Y(BodyObjectName, FallingLogHeightCurve), AnimationTrack.Scale(ShadowObjectName, (0, 0.4f), (0.35f, 1)) } },
        new AnimationState("FallingPipeUpFixPart2", 0.5f) { IsLooping = true, Tracks = { AnimationTrack.Y(BodyObjectName, (0, 0), (0.25f, 1.2f), (0.5f, 0)) } },
    };

    private static AnimationTrack MakeRiseTrack(float highestTime, float endTime) => AnimationTrack.Scale(
        BodyObjectName, Curve.SmoothThrough((0, 0.7f), (highestTime, 1.08f), (endTime, 1)), Curve.SmoothThrough((0, 0), (highestTime, 1.15f), (endTime, 1)));
}
