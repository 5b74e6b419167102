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
