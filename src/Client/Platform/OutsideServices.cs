using Wadi.Client.Base;
using Wadi.Engine;

namespace Wadi.Client.Platform;

/// <summary>Knows where players come from.</summary>
public sealed class MyAdjust : MySingleton<MyAdjust>
{
    public void Init() => Global.isAdjustStarted = true;
}
