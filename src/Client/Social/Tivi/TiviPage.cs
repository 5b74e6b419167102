using Wadi.Engine;

namespace Wadi.Client;

/// <summary>The best battles of others to watch.</summary>
public sealed class TiviPage : BasePage
{
    /// <summary>Finds its place again after the player has watched one.</summary>
    public void BackFromEpicReplay() { }

    protected override void OnCreated()
    {
        base.OnCreated();
        Room.Children.Add(new ComingSoon("Lantern", "Text_Tivi", "Soon_Tivi"));
        EventManager.Instance.AddListener<TiviAnimationEvent>(OnReached);
        EventManager.Instance.AddListener<HideTiviAnimationEvent>(OnLeft);
    }

    // There is no film to start and to stop yet.
    private void OnReached(TiviAnimationEvent e) { }
    private void OnLeft(HideTiviAnimationEvent e) { }
}
