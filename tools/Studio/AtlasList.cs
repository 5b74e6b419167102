namespace Wadi.Studio;

/// <summary>List of all atlases that this tool creates. A new group must be added here.</summary>
public static class AtlasList
{
    public static IEnumerable<AtlasDefinition> All { get; } =
    [
        CommonInterfacePictures.Atlas,
        ChestPainter.Atlas,
        ChestOpeningPainter.Atlas,
        ClanCampPainter.Atlas,
        ShopScenePainter.Atlas,
        EmotePainter.Atlas,
        ChestReactionFacePainter.Atlas,
        TitlePainter.Atlas,
        CaravanPainter.Atlas,
        .. FigureList.Atlases,
        .. ArenaList.Atlases,
        .. BuildingList.Atlases,
        CardPlacementSigns.Atlas,
        ProjectilePainter.Atlas,
        CardPictures.Atlas,
        WinLossStreakPictures.Atlas,
        GreetingPictures.Atlas,
        PopupCharacterPictures.Atlas,
        EffectPictures.Atlas,
    ];
}
