namespace Wadi.Studio;

/// <summary>Animations of the emotes that players send during a battle: the face of a fennec (desert fox).</summary>
internal static class EmotePainter
{
    private const int FrameCount = 8, Size = 80, PixelsPerUnit = 2;
    private static readonly Camera SharedCamera = new(8, new(0, 0.13f, 0), 1.72f);

    /// <summary>
    /// Names and movements of the emotes. PoseAt returns the mood, the sideways angle of the head in degrees, and its height for a time
    /// from 0 to 1.
    /// </summary>
    private static readonly (string Name, Func<float, (FennecExpression Mood, float Lean, float Height)> PoseAt)[] EmoteAnimations =
    [
        ("EmoteHappy", time => (new(0.7f + 0.3f * GetSine(time, 2), MouthOpening: 0.5f, HasClosedEyes: time is > 0.3f and < 0.7f, Blush: 1), 7 * GetSine(time),
            0.05f * MathF.Abs(GetSine(time)))),
        ("EmoteAngry", time => (new(0.2f - 0.06f * GetSine(time, 2), 1, -1, Blush: 1.5f), 4 * GetSine(time, 2), -0.02f * MathF.Abs(GetSine(time, 2)))),
        ("EmoteCry", time => (new(-0.9f, -0.9f, -1, true, time), 4 * GetSine(time), -0.02f)),
        ("EmoteLaugh", time => (new(0.6f + 0.35f * GetSine(time, 2), -0.3f, 0.75f + 0.25f * GetSine(time, 2), true, Blush: 1.2f), 9 * GetSine(time),
            0.04f * GetSine(time, 2))),
    ];

    public static AtlasDefinition Atlas { get; } = new("emotes", PixelsPerUnit,
    [
        .. EmoteAnimations.SelectMany(emote => Enumerable.Range(0, FrameCount)
            .Select(frame => new LazyPicture(emote.Name + frame, () => Render(emote.Name + frame, emote.PoseAt(frame / (float)FrameCount))))),
    ])
    {
        UsesPalette = true,
        Clips = [.. EmoteAnimations.Select(emote => new Clip(emote.Name, 12, "loop",
            [.. Enumerable.Range(0, FrameCount).Select(frame => emote.Name + frame)]))],
    };

    private static float GetSine(float time, int waveCount = 1) => MathF.Sin(time * waveCount * MathF.Tau);

    private static Picture Render(string name, (FennecExpression Mood, float Lean, float Height) pose)
    {
        var clay = new Sculpture();
        using (clay.At(0, pose.Height, 0, roll: pose.Lean)) FennecFaceModels.BuildHead(clay, pose.Mood);
        const int pictureSizePixels = Size * PixelsPerUnit;
        return new(name, SurfaceRenderer.Render(TracedSurface.Trace(clay, SharedCamera, pictureSizePixels, pictureSizePixels, 4), TeamColors.Red, 2.6f));
    }
}
