namespace Wadi.Studio;

/// <summary>Pictures of the characters that appear after three victories or three defeats in a row.</summary>
internal static class WinLossStreakPictures
{
    private const int Size = 260;

    public static AtlasDefinition Atlas { get; } = new("streaks", InterfacePainter.PixelsPerUnit,
    [
        ModelIconPainter.MakeIcon("Brawler_WinningStreak", Size, 10,
            clay => new Brawler().Build(clay, new Pose().With(right: new(-0.56f, 1.16f, 0.1f), left: new(0.5f, 0.5f, 0.42f),
                hips: new(0, 0.3f, 0), leftFoot: new(0.06f, 0.36f, 0.2f), rightFoot: new(-0.06f, 0.2f, -0.2f), lean: -6, headTilt: 8, nod: 8,
                mouth: 1.3f, wind: 30)), 14),
        ModelIconPainter.MakeIcon("Sheikh_LosingStreak", Size, 10,
            clay => new Sheikh().Build(clay, new Pose().With(right: new(-0.5f, -0.1f, 0.2f), rightTool: new(-70, -30, 0),
                left: new(0.4f, 0.42f, 0.5f), lean: 8, nod: 16, headTilt: -8, brows: -1, lids: 0.3f)), -14),
    ])
    {
        UsesPalette = true,
    };
}
