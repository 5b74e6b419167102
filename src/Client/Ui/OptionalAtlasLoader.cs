using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>
/// Loads atlases that are not needed at the start of the game. Code that shows their sprites calls this first.
/// It costs nothing if they are already loaded.
/// </summary>
public static class OptionalAtlasLoader
{
    /// <param name="names">Names of the atlases, such as "emotes".</param>
    public static void Load(params ReadOnlySpan<string> names)
    {
        foreach (string name in names) Application.Current.Atlases.Load($"pictures/{name}");
    }
}
