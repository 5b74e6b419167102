using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Shows what flashes, bursts and burns in a battle.</summary>
public sealed class EffectManager : MySingleton<EffectManager>
{
    public void Init() { }

    /// <summary>Gives back every effect that still runs.</summary>
    public void UnloadEffects() { }
}

/// <summary>Draws the shadows under all that stands on the field.</summary>
public sealed class ShadowManager : MySingleton<ShadowManager>
{
    public void Init() { }
}
