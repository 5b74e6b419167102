namespace Wadi.Studio;

/// <summary>Large picture of the tent in the clan's camp, and the troops that stand there.</summary>
internal static class ClanCampPainter
{
    /// <summary>Part of the clip names that stands for the idle animation, seen from the front left.</summary>
    private const string IdleClipSuffix = "_i_6";

    // A troop's own atlas contains all its animations and needs up to 64 MB in memory. The camp needs only four pictures of each troop.
    private static readonly AtlasDefinition[] Troops =
    [
        .. new Figure[] { new Archer(), new Explorer(), new Ottoman(), new Poet(), new PrincessBuilding() }
            .Select(static figure => new FigureAtlasBuilder(figure, FigureRenderer.FigurePixelsPerUnit).Atlas),
    ];

    public static AtlasDefinition Atlas { get; } = new("camp", InterfacePainter.PixelsPerUnit,
    [
        ModelIconPainter.MakeIcon("Camp_Tent", 180, 24, MarketPlaceIconModels.BuildTent, 10, TeamColors.Blue),
    ])
    {
        UsesPalette = true,
        Clips = [.. Troops.SelectMany(static troop => troop.Clips).Where(static clip => clip.Name.EndsWith(IdleClipSuffix, StringComparison.Ordinal))],
        OtherResolution = new("campTroops", Troops[0].PixelsPerUnit,
            [.. Troops.SelectMany(static troop => troop.Pictures).Where(static picture => picture.Name.Contains(IdleClipSuffix + "_"))])
        {
            UsesPalette = true,
        },
    };
}
