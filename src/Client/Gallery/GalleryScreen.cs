/*
 * Shows the gallery's pages one at a time inside a fixed frame. Open loads the kit's pictures,
 * adds a camera and the screen, and shows the page asked for; Show picks the number and Rebuild
 * replaces the page's widget. The frame from OnCreated stays, while _page is thrown away at every
 * turn and at every change of the texts.
 */
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>The gallery's frame: it shows one page at a time and turns to the next.</summary>
public sealed class GalleryScreen : Component
{
    private static readonly TextStyle Title = new() { Font = "Lalezar", Size = 33, Outline = 6, Drop = 2.5f, Color = GalleryKit.Cream, OutlineColor = GalleryKit.Ink };

    private readonly List<Sprite> _dots = [];
    private readonly Label _title = new("", Title) { At = new(0, 456), Size = new(350, 44), Fit = LabelFit.Shrink, MaxLines = 1, Depth = 101 };
    private Widget? _page;
    private int _number;

    public static GalleryScreen Open(Application application, string page = "")
    {
        application.Atlases.Load("pictures/kit");
        application.Scene.Add(new Camera { Name = "Camera" });
        GalleryScreen screen = application.Scene.Add(new GalleryScreen { Name = "Gallery" });
        // FindIndex gives -1 for an unknown or empty name, which Max turns into the first page.
        screen.Show(Math.Max(0, GalleryPages.All.ToList().FindIndex(known => known.Name == page)));
        return screen;
    }

    /// <summary>Turns to a page; beyond the last comes the first again.</summary>
    public void Show(int page)
    {
        int count = GalleryPages.All.Count;
        // The remainder of a negative number is negative, hence the second step: of 5 pages, -1
        // becomes 4 and 5 becomes 0. The list must not be empty, since a remainder by 0 throws.
        _number = (page % count + count) % count;
        Rebuild();
    }

    protected override void OnCreated()
    {
        Children.Add(new Sprite("PageGround") { Name = "Ground", Size = new(1024, 1100), Depth = -10 });
        Children.Add(new Sprite("Lattice") { Size = new(1024, 1100), Style = SpriteStyle.Tiled, Alpha = 0.3f, Depth = -9 });
        Children.Add(new Sprite("Panel") { At = new(0, 14), Size = new(620, 850), Depth = -8 });
        Children.Add(new Sprite("RibbonRed") { Name = "Ribbon", At = new(0, 452), Size = new(420, 50), Depth = 100 });
        Children.Add(_title);
        Children.Add(new Sprite("ArrowLeft") { Name = "Back", At = new(-262, -462) });
        Children.Add(new Sprite("ArrowRight") { Name = "Next", At = new(262, -462) });
        for (int i = 0; i < GalleryPages.All.Count; i++)
        {
            // Centred round 0 for odd and even counts: 4 dots stand at -45, -15, 15 and 45.
            _dots.Add(new Sprite("StarOff") { Name = "Dot" + i, At = new(30 * (i - (GalleryPages.All.Count - 1) / 2f), -462) });
            Children.Add(_dots[i]);
        }
        Fit();
    }

    protected override void OnEnabled()
    {
        Application.Texts.Changed += Rebuild;
        Application.Screen.Resized += Fit;
    }

    protected override void OnDisabled()
    {
        // Undoes OnEnabled exactly; otherwise the events would hold on to this screen and go on
        // calling it.
        Application.Texts.Changed -= Rebuild;
        Application.Screen.Resized -= Fit;
    }

    /// <summary>Slim windows show the same, smaller.</summary>
    private void Fit() => Object.Scale = Math.Min(1, Application.Screen.Width / Application.Screen.Height * 1024 / 640) / 512;

    private void Rebuild()
    {
        _page?.Object.Destroy();
        _page = new Widget { Name = "Page", At = new(0, 14), Size = new(GalleryPage.Width, GalleryPage.Height) };
        // Added before Build runs, because pages may need the application through what they put
        // into it, as PicturesPage does for its tweens.
        Children.Add(_page);
        for (int i = 0; i < _dots.Count; i++) _dots[i].Source = i == _number ? "StarOn" : "StarOff";
        GalleryPage page = GalleryPages.All[_number];
        _title.Text = Application.Texts.IsArabic ? page.Arabic : page.English;
        page.Build(_page);
    }
}
