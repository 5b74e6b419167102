using Wadi.Engine;

namespace Wadi.Gallery;

/// <summary>
/// One page of the gallery, which shows what the engine can do. Each is a small class of its own in the folder Pages,
/// and <see cref="GalleryPages"/> lists them in order: to add one, write the class and its line there. Look at it while
/// you write it:
/// <code>dotnet run --project src/Game -- --shot gallery/labels --language Arabic out.png</code>
/// </summary>
public abstract class GalleryPage
{
    /// <summary>What a page has to draw on, in interface units. Its middle is the root's origin.</summary>
    public const float Width = 560, Height = 790;

    /// <summary>Short and in small letters, for the command line.</summary>
    public abstract string Name { get; }
    public abstract string English { get; }
    public abstract string Arabic { get; }

    /// <summary>
    /// Hangs the page's widgets under the root. Called anew whenever the page is opened or the language changes;
    /// everything below the root is destroyed before. The game's interface kit is at hand.
    /// </summary>
    public abstract void Build(Widget root);

    /// <summary>The text in the language that the gallery speaks now.</summary>
    protected static string Say(string english, string arabic) => Application.Current.Texts.IsArabic ? arabic : english;
}
