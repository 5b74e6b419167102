using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Draws the shadows under all that stands on the field.</summary>
public sealed class ShadowManager : MySingleton<ShadowManager>
{
    public void Init() { }
}
