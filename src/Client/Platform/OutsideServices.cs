using Wadi.Client.Base;
using Wadi.Engine;

namespace Wadi.Client.Platform;

// Services of other companies. On this machine nobody is signed in to any of them, and nothing is told to them.

/// <summary>Knows where players come from.</summary>
public sealed class MyAdjust : MySingleton<MyAdjust>
{
    public void Init() => Global.isAdjustStarted = true;
}

/// <summary>Sign-in with friends' lists.</summary>
public sealed class FacebookManager : MySingleton<FacebookManager>
{
    public void Init() { }
    public void CheckFacebookAccount() { }

    /// <summary>Where a friend's picture can be fetched; empty without the service.</summary>
    public string GetPictureAddress(string id) => "";
}

/// <summary>The device's own game service.</summary>
public sealed class MyGooglePlay : MySingleton<MyGooglePlay>
{
    /// <summary>"true" in the key store after the player has signed out of the service.</summary>
    public const string PreventAutoLogin = "PREVENT_AUTO_LOGIN";

    public void Init() => Log.Info("Google Play. Init()");

    /// <summary>Tells whether the player could be signed in.</summary>
    public void Authenticate(Action<bool> callback) => callback(IsConnectedToGooglePlay());
    public void SignOut() { }

    /// <summary>The device has it, and the player could be signed in.</summary>
    public bool IsThere() => false;
    public bool IsConnectedToGooglePlay() => false;
    public string GetGooglePlayID() => "";
    public string GetGooglePlayEmail() => "";
    public string GetAchievementID(int achievementType, int achievementLevel) => "";
    public void ReportAchievement(string achievementId) { }
    public void ShowAchievements() { }

    /// <summary>Listens for messages of the servers.</summary>
    public void InitGcm() { }
}
