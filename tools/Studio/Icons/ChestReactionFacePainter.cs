namespace Wadi.Studio;

/// <summary>
/// Faces for the moment when a player gets a chest from another clan member, and the icon for trophies above the limit that remains after a
/// season.
/// </summary>
internal static class ChestReactionFacePainter
{
    private const int Size = 64;

    public static AtlasDefinition Atlas { get; } = new("feelings", InterfacePainter.PixelsPerUnit,
    [
        ModelIconPainter.MakeIcon("ClaimHappy", Size, 8, clay => FennecFaceModels.BuildHead(clay, new(0.9f, MouthOpening: 0.7f, HasClosedEyes: true,
            Blush: 1.1f))),
        ModelIconPainter.MakeIcon("ClaimCrazy", Size, 8, FennecFaceModels.BuildCrazyFace),
        ModelIconPainter.MakeIcon("ClaimCool", Size, 8, FennecFaceModels.BuildHeadWithSunglasses),
        ModelIconPainter.MakeIcon("PotLegend", Size, 14, RewardIconModels.BuildBlueCoffeePot),
    ]);
}
