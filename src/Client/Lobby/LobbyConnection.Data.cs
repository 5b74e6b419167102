using System.Collections;
using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Shell;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Client.Platform.LogManager.LoginState;

namespace Wadi.Client.Lobby;

// From the login to the home screen: the data bundle is fetched, unpacked and turned into tables.
public sealed partial class LobbyConnection
{
    private static readonly WaitSeconds _untilNextLook = new(0.1f);

    /// <summary>The unpacked texts, kept only while tables are built from them.</summary>
    private DataFiles? tempDataFiles;

    /// <summary>Where bundles come from; the packaged tables unless a test says otherwise.</summary>
    public Func<byte[]>? Download { get; set; }

    /// <summary>The bundle is on its way.</summary>
    public bool IsDownloading { get; private set; }
    public bool dataFileInited { get; private set; }

    /// <summary>A text of the bundle, while tables are built.</summary>
    public string GetDataString(string name)
    {
        if (tempDataFiles != null) return tempDataFiles.GetDataString(name);
        Log.Error("GetDataString " + name);
        return "";
    }

    private static IEnumerator ShowFakeLoadingScreen()
    {
        SplashScreen splash = Director.Instance.splashScreen;
        while (!splash.ShouldFadeOutLogo()) yield return _untilNextLook;
        splash.FadeOutLogo();
        while (!splash.finishedLogoAnimation) yield return _untilNextLook;
        LoadingScreen.Instance.ShowFakeLoadingScreen();
    }

    private IEnumerator StartDownloadDataFiles()
    {
        while (!Director.Instance.splashScreen.finishedLogoAnimation) yield return _untilNextLook;
        yield return new WaitSeconds(0.5f);
        Track(START_DOWNLOAD_DATA);
        string tables = Path.Combine(Application.Assets.Folder, "tables");
        Task<byte[]> download = Task.Run(Download ?? (() => DataBundle.Compress(tables)));
        IsDownloading = true;
        while (!download.IsCompleted) yield return null;
        IsDownloading = false;
        if (download.Exception is { } fault)
        {
            Log.Error("Download data files error: " + fault.InnerException?.Message);
            Track(DOWNLOAD_DATA_FAIL);
            HandleConnectionLost(BadBundle);
        }
        else StartRoutine(OnDownloadedDataFiles(download.Result));
    }

    private IEnumerator OnDownloadedDataFiles(byte[] zipFile)
    {
        Track(DOWNLOAD_DATA_SUC);
        dataFileInited = false;
        try
        {
            tempDataFiles = DataBundle.Decompress(zipFile, Application.Data);
        }
        catch (Exception fault)
        {
            Log.Error("unpacking the data bundle", fault);
            HandleConnectionLost(BadBundle);
            yield break;
        }
        yield return null;
        Track(INIT_DATA);
        yield return StartRoutine(InitDataFiles());
        if (!dataFileInited)
        {
            // It broke off, and has said why.
            HandleConnectionLost(BadBundle);
            yield break;
        }
        Track(INIT_DATA_SUC);
        tempDataFiles = null;
        AccountManager.Instance.Init();
        IsLoggedIn = true;
        StartRoutine(MoveToGameScreen());
    }

    /// <summary>A piece in each frame, so that the loading screen keeps moving.</summary>
    private IEnumerator InitDataFiles()
    {
        AssetBundleManager.Init();
        yield return null;
        GameData.Current = new(tempDataFiles!, before: GameData.Current);
        yield return null;
        if (Application.Data.Read(TextTables.Joined) is { } texts) Application.Texts.Load(texts);
        yield return null;
        ChatFilter.Init(GetDataString("EnglishFilterWords.txt"), GetDataString("ArabFilterWords.txt"));
        dataFileInited = true;
    }

    private static IEnumerator MoveToGameScreen()
    {
        while (!Director.Instance.splashScreen.finishedLogoAnimation) yield return _untilNextLook;
        Track(MOVE_GAME_SCREEN);
        Director.Instance.splashScreen.ShowLoadingGameScreen();
    }
}
