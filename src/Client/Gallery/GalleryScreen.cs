using Wadi.Engine;

namespace Wadi.Client;

/// <summary>The gallery's frame: it shows one page at a time and turns to the next.</summary>
public sealed class GalleryScreen : Component
{
    private Widget? _root;
    private int _page;

    public static GalleryScreen Open(Application application, string page = "")
    {
        GalleryKit.Load(application);
        application.Scene.Add(new Camera { Name = "Camera" });
        var screen = new GalleryScreen { Name = "Gallery" };
        screen.Object.Scale = 1 / 512f;
        application.Scene.Add(screen);
        screen.Show(Math.Max(0, GalleryPages.All.ToList().FindIndex(known => known.Name == page)));
        return screen;
    }

    /// <summary>Turns to a page; beyond the last comes the first again.</summary>
    public void Show(int page)
    {
        int count = GalleryPages.All.Count;
        _page = (page % count + count) % count;
        Rebuild();
    }

    protected override void OnEnabled() => Application.Texts.Changed += Rebuild;
    protected override void OnDisabled() => Application.Texts.Changed -= Rebuild;

    private void Rebuild()
    {
        _root?.Object.Destroy();
        _root = new Widget { Name = "Page", Size = new(GalleryPage.Width, GalleryPage.Height) };
        Children.Add(_root);
        GalleryPages.All[_page].Build(_root);
    }
}
