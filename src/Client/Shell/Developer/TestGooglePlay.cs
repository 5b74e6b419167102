using Wadi.Client.Base;
using Wadi.Client.Platform;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Shell;

/// <summary>Signs in to the device's game service, and lets one sign in, sign out and look at achievements by hand.</summary>
public sealed class TestGooglePlay : Component
{
    protected override void OnStarted()
    {
        Log.Info("=======Start========");
        ServerConfig.Init();
        MyAdjust.Instance.Init();
        MyGooglePlay.Instance.Init();
        Log.Info("======Start=====");
        Children.Add([
            new TextButton("Login") { At = new(0, 120), Clicked = { Login } },
            new TextButton("LogOut") { Clicked = { LogOut } },
            new TextButton("ShowAchievement") { At = new(0, -120), Clicked = { ShowAchievement } },
        ]);
        MyGooglePlay.Instance.Authenticate(ProcessGameCenterAuthentication);
    }

    private static void ProcessGameCenterAuthentication(bool success)
    {
        MyGooglePlay service = MyGooglePlay.Instance;
        if (!success)
        {
            Log.Info("==========error========");
            service.SignOut();
            return;
        }
        Log.Info($"========success======={service.GetGooglePlayID()}/{service.GetGooglePlayEmail()}");
        for (int type = 1; type <= 4; type++)
            for (int level = 1; level <= 3; level++) service.ReportAchievement(service.GetAchievementID(type, level));
        KeyChainManager.SaveToKeyChain(MyGooglePlay.PreventAutoLogin, "true");
        service.InitGcm();
        Log.Info($"==========IsConnectedToGooglePlay()========{service.IsConnectedToGooglePlay()}");
    }

    private static void Login()
    {
        Log.Info("======Login=======");
        MyGooglePlay.Instance.Authenticate(ProcessGameCenterAuthentication);
    }

    private static void LogOut()
    {
        Log.Info("======LogOut=======");
        MyGooglePlay.Instance.SignOut();
    }

    private static void ShowAchievement()
    {
        Log.Info("======ShowAchievement=======");
        MyGooglePlay.Instance.ShowAchievements();
    }
}
