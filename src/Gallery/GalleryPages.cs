namespace Wadi.Gallery;

/// <summary>The gallery's pages, in order.</summary>
public static class GalleryPages
{
    public static IReadOnlyList<GalleryPage> All { get; } =
    [
        new ScenePage(),
        new TweensPage(),
        new LabelsPage(),
        new WidgetsPage(),
        new LayoutPage(),
        new KitPage(),
        new WindowsPage(),
        new CardsPage(),
        new InputPage(),
        new ScrollingPage(),
        new ListsPage(),
        new RowsPage(),
        new DraggingPage(),
        new PicturesPage(),
        new FiguresPage(),
        new StatesPage(),
        new MoversPage(),
        new ShapesPage(),
        new ParticlesPage(),
        new EffectsPage(),
        new StoragePage(),
        new SoundPage(),
        new NetworkPage(),
        new ArenaPage(),
    ];
}
