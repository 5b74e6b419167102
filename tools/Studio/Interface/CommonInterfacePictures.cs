namespace Wadi.Studio;

/// <summary>Atlas with the interface parts that most screens use.</summary>
public static class CommonInterfacePictures
{
    public static AtlasDefinition Atlas { get; } = new("kit", InterfacePainter.PixelsPerUnit,
    [
        .. PanelPainter.AllPictures,
        .. ButtonPainter.AllPictures,
        .. RibbonPainter.AllPictures,
        .. BarPainter.AllPictures,
        .. ArchedPanelPainter.AllPictures,
        .. CardFramePainter.AllPictures,
        .. CardBackPainter.AllPictures,
        .. BadgePainter.AllPictures,
        .. PatternPainter.AllPictures,
        .. ButtonSymbolPainter.AllPictures,
        .. ShopPanelPainter.AllPictures,
        .. RankPicturePainter.AllPictures,
        .. BattleInterfacePainter.AllPictures,
        .. ClanFlagPainter.AllPictures,
        .. IconPainter.AllPictures,
    ]);
}
