using Wadi.Client;
using Wadi.Desktop;
using Wadi.Engine;

namespace Wadi.Game;

/// <summary>Takes a picture of any screen in a known state.</summary>
internal static class Photo
{
    /// <summary>Opens the screen and lets it live for a second, in steps that are always the same, so that the picture is too.</summary>
    /// <returns>The bytes of a PNG file.</returns>
    public static byte[] Take(Application application, string shot)
    {
        using var window = new GameWindow(application, "Wadi", isHidden: true);
        Shots.All[shot](application);
        for (int frame = 0; frame < 60 || application.Atlases.IsLoading; frame++)
        {
            application.Frame(1 / 60.0);
            if (application.Atlases.IsLoading) Thread.Sleep(5);
        }
        return window.TakePicture();
    }
}
