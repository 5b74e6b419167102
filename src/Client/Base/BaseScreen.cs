using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>The three screens of which one is always current.</summary>
public enum ScreenType { Splash, Game, Fight, Invalid }

/// <summary>One of the three top-level screens: splash, game and fight.</summary>
public class BaseScreen : MySingleton<BaseScreen>
{
    public virtual ScreenType Type => ScreenType.Invalid;
    public virtual void Load() { }

    /// <summary>Leaving the screen; unlike a manager's, it is called at every change of screen.</summary>
    public new virtual void Unload() { }
    public virtual void ResetVariables() { }
    public virtual void PreInit() { }
}

/// <summary>A screen that is opened with something.</summary>
public abstract class BaseScreen<T> : BaseScreen
{
    public abstract void Init(T data);
}
