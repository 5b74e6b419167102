using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Pictures that a window alone needs: they are fetched when it is first shown, and stay at hand.</summary>
/// <param name="names">As in "emotes".</param>
public sealed class Sheets(params string[] names)
{
    private Atlas[]? _loaded;

    public void Load() => _loaded ??= [.. names.Select(static name => Application.Current.Atlases.Load($"pictures/{name}"))];
}
