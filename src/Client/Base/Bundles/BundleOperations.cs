using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>Something asked of the bundles. The manager moves it on once a frame until it is finished.</summary>
public abstract class BundleOperation : IOperation
{
    public bool IsDone { get; protected set; }

    /// <summary>Why it ended without a result.</summary>
    public string? Error { get; protected set; }

    /// <summary>Returns whether it goes on.</summary>
    internal abstract bool Update();
}

/// <summary>An asset out of a bundle, which may still have to come. It always ends: a fault is logged and leaves it without a result.</summary>
public class BundleAssetOperation<T>(string assetBundleName, string assetName) : BundleOperation where T : class
{
    private AssetRequest<T>? _request;

    private protected virtual string Missing => $"{assetName} is not in {assetBundleName}";

    public T? GetAsset() => IsDone ? _request?.Result : null;

    internal override bool Update()
    {
        if (_request == null && !Begin()) return !IsDone;
        if (!_request!.IsDone) return true;
        IsDone = true;
        if (_request.Result == null) Fail(Missing);
        return false;
    }

    /// <summary>Returns whether the request stands; without one the operation waits for its bundle or has ended.</summary>
    private protected virtual bool Begin()
    {
        AssetBundle? bundle = AssetBundleManager.GetLoadedAssetBundle(assetBundleName, out string? error);
        if (error != null) Fail(error);
        else if (bundle != null) _request = bundle.LoadAsync<T>(assetName);
        return _request != null;
    }

    private protected void Take(AssetRequest<T> request) => _request = request;

    private void Fail(string error)
    {
        (Error, IsDone) = (error, true);
        Log.Error(error);
    }
}

/// <summary>An asset that comes with the client: what is seen and heard before any bundle is there.</summary>
public sealed class LocalAssetOperation<T>(string assetName) : BundleAssetOperation<T>("the client", assetName) where T : class
{
    private readonly string _assetName = assetName;

    private protected override string Missing => $"{_assetName} not found";

    private protected override bool Begin()
    {
        Take(PackagedBundles.Load<T>(_assetName));
        return true;
    }
}

/// <summary>The list of all bundles, which the manager needs before any other.</summary>
public sealed class ManifestOperation(string assetBundleName)
    : BundleAssetOperation<AssetBundleManifest>(assetBundleName, AssetBundleManifest.AssetName)
{
    internal override bool Update()
    {
        bool goesOn = base.Update();
        if (GetAsset() is { } manifest) AssetBundleManager.SetManifest(manifest);
        return goesOn;
    }
}
