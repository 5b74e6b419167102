using System.Collections;
using System.Globalization;
using Wadi.Engine;
using static Wadi.Client.LogManager.LoginState;

namespace Wadi.Client;

// What is made ready behind the bar.
public sealed partial class LoadingScreen
{
    private const string assetBundleName = "firstbundle", secondBundleName = "secondbundle";
    private const string SecondBundleAsset = "pictures/emotes";
    private const int TemplatesPerFrame = 5;

    private static readonly WaitSeconds _untilNextLook = new(0.5f);

    /// <summary>The bundles have come. Once true, later journeys wait for nothing.</summary>
    private bool bundlesLoaded, secondBundlesLoaded;

    /// <summary>They have come or failed: either way loading goes on.</summary>
    private bool _isFirstBundleSettled, _isSecondBundleSettled;

    /// <summary>Makes the pools that a battle needs before it is asked for.</summary>
    public void LoadPoolFightScreenObjects(Action? callback)
    {
        if (MyPoolManager.Instance.prefabsFightScreenLoaded) callback?.Invoke();
        else StartRoutine(LoadPools(MyPoolManager.Instance.prefabsFightScreen, 0, callback));
    }

    private void StartLoading(ScreenType toScreen, ScreenType fromScreen, Action? callback)
    {
        if (fromScreen == ScreenType.Splash) StartRoutine(LoadFirstBundle());
        StartRoutine(Preload(toScreen, fromScreen, callback));
    }

    private IEnumerator LoadFirstBundle()
    {
        _isFirstBundleSettled = false;
        Track(DOWNLOAD_BUNDLE_1);
        AssetBundleManager.SetDevelopmentAssetBundleServer();
        yield return AssetBundleManager.Initialize();
        AtlasManager atlases = AtlasManager.Instance;
        string quality = Global.isRetina ? "uhd" : "hd";
        yield return LoadTexture(assetBundleName, quality + "_gamescreenui.png", texture =>
        {
            atlases.SetGameScreenUITexture(texture);
            bundlesLoaded |= texture != null;
        });
        _isFirstBundleSettled = true;
        yield return LoadTexture(assetBundleName, quality + "_cards.png", atlases.SetCardUITexture);
        yield return LoadTexture(assetBundleName, quality + "_chests.png", atlases.SetChestUITexture);
    }

    private IEnumerator Preload(ScreenType toScreen, ScreenType fromScreen, Action? callback)
    {
        MyPoolManager pools = MyPoolManager.Instance;
        bool isFight = toScreen == ScreenType.Fight, fromSplash = fromScreen == ScreenType.Splash;
        string[] prefabs = isFight
            ? pools.prefabsFightScreenLoaded ? [] : pools.prefabsFightScreen
            : pools.prefabsGameScreenLoaded ? [] : pools.prefabsGameScreen;
        if (prefabs.Length > 0)
        {
            yield return LoadPools(prefabs, (isFight ? 0.5f : 0.25f) / prefabs.Length, null);
            if (isFight) pools.prefabsFightScreenLoaded = true;
            else pools.prefabsGameScreenLoaded = true;
        }
        else
        {
            RunBarTo(0.5f);
            yield return new WaitSeconds(fakeProgressBarLoadingTime);
        }

        while (!bundlesLoaded && !_isFirstBundleSettled) yield return _untilNextLook;
        if (fromSplash && bundlesLoaded) Track(DOWNLOAD_BUNDLE_1_SUC);

        if (secondBundlesLoaded || !AccountManager.Instance.IsFinishedTraining())
        {
            if (fromSplash) Track(DOWNLOAD_BUNDLE_2);
            AssetBundleManager.LoadSecondDependencies();
            secondBundlesLoaded = true;
        }
        else StartRoutine(LoadSecondBundle());
        while (!secondBundlesLoaded && !_isSecondBundleSettled) yield return _untilNextLook;
        if (fromSplash && secondBundlesLoaded) Track(DOWNLOAD_BUNDLE_2_SUC);

        if (isFight) yield return ObjectPrefabBundles.Instance.LoadObjectPrefabBundles();
        else ObjectPrefabBundles.Instance.StartRoutine(ObjectPrefabBundles.Instance.UnLoadObjectPrefabBundles());
        callback?.Invoke();
    }

    private IEnumerator LoadSecondBundle()
    {
        _isSecondBundleSettled = false;
        Track(DOWNLOAD_BUNDLE_2);
        AssetBundleManager.LoadSecondDependencies();
        yield return LoadTexture(secondBundleName, SecondBundleAsset, texture => secondBundlesLoaded = texture != null);
        _isSecondBundleSettled = true;
        if (secondBundlesLoaded) Log.Info("Second Bundle loaded succesfully");
    }

    private IEnumerator LoadTexture(string bundle, string asset, Action<Atlas?> loaded)
    {
        double start = Clock.RealTime;
        BundleAssetOperation<Atlas> operation = AssetBundleManager.LoadAssetAsync<Atlas>(bundle, asset);
        yield return operation;
        Atlas? texture = operation.GetAsset();
        loaded(texture);
        string seconds = (Clock.RealTime - start).ToString("0.###", CultureInfo.InvariantCulture);
        Log.Info($"{asset}{(texture != null ? " was" : " was not")} loaded successfully in {seconds} seconds");
    }

    private IEnumerator LoadPools(string[] prefabs, float progressOfEach, Action? callback)
    {
        for (int i = 0; i < prefabs.Length; i++)
        {
            AddLoadingProgressValue(progressOfEach);
            MyPoolManager.Instance.CreatePrefab(prefabs[i], 1);
            if (i % TemplatesPerFrame == TemplatesPerFrame - 1) yield return null;
        }
        callback?.Invoke();
    }

    private static void Track(LogManager.LoginState state) => LogManager.Instance.TrackingLogin(state, "");
}
