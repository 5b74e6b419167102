using Wadi.Engine;

namespace Wadi.Client;

/// <summary>An evening sky over the dunes, to look at until there is a home to come to.</summary>
public sealed class OpeningScreen : Component
{
    public static OpeningScreen Open(Application application)
    {
        GalleryKit.Load(application);
        application.Scene.Add(new Camera { Name = "Camera", HalfHeight = 512 });
        return application.Scene.Add(new OpeningScreen { Name = "Opening" });
    }
}
