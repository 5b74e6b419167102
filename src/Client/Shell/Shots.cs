using Wadi.Engine;

namespace Wadi.Client;

/// <summary>
/// Every screen, popup and card by name, opened in a known state so that a picture can be taken of it. A new one gets
/// its line here on the day it is born.
/// </summary>
public static class Shots
{
    public static IReadOnlyDictionary<string, Action<Application>> All { get; } = Collect();

    private static Dictionary<string, Action<Application>> Collect()
    {
        var shots = new Dictionary<string, Action<Application>>
        {
            ["home"] = application => OpeningScreen.Open(application),
            ["gallery"] = application => GalleryScreen.Open(application),
        };
        foreach (GalleryPage page in GalleryPages.All) shots.Add($"gallery/{page.Name}", application => GalleryScreen.Open(application, page.Name));
        return shots;
    }
}

/// <summary>Held by screens that wait for somebody else, such as a server, so that no picture is taken too early.</summary>
public sealed class Curtain
{
    public int Waiting { get; set; }
}
