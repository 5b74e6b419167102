using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Guides new players. So far it leaves everybody alone.</summary>
public sealed class TutorialManager : MySingleton<TutorialManager>
{
    public void Init() { }

    /// <summary>Goes on with the guide, if there is something left to show.</summary>
    public void CheckTutorialState() { }
}
