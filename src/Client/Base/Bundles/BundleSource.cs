using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>The names of all bundles, each with a mark of its content: another mark, another content.</summary>
public sealed record AssetBundleManifest(IReadOnlyList<(string Name, string Hash)> Bundles)
{
    public const string AssetName = "AssetBundleManifest";

    public string HashOf(string name) => Bundles.FirstOrDefault(bundle => bundle.Name == name).Hash ?? "";
}

/// <summary>A bundle that is there: sheets and sounds by name.</summary>
public abstract class AssetBundle
{
    public abstract AssetRequest<T> LoadAsync<T>(string assetName) where T : class;
}

/// <summary>An asset on its way out of its bundle. Done without a result, it could not be had.</summary>
public abstract class AssetRequest<T> : IOperation where T : class
{
    public abstract bool IsDone { get; }
    public abstract T? Result { get; }
}

/// <summary>A bundle on its way to the device.</summary>
public abstract class BundleDownload
{
    /// <summary>From 0 to 1.</summary>
    public abstract float Progress { get; }
    public abstract bool IsDone { get; }

    /// <summary>Why it failed.</summary>
    public abstract string? Error { get; }
    public abstract AssetBundle? Bundle { get; }
}

/// <summary>Where bundles come from.</summary>
public abstract class BundleSource
{
    /// <param name="hash">The mark of the wanted content, by which a copy may be kept; the list of all bundles has none.</param>
    public abstract BundleDownload Download(string url, string? hash);
}
