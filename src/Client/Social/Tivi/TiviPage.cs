using Wadi.Client.Account;
using Wadi.Client.Home;
using Wadi.Engine;

namespace Wadi.Client.Social;

/// <summary>The best battles of others to watch.</summary>
public sealed class TiviPage : BasePage
{
    public override void Init(Panel parentPanel)
    {
        AccountManager account = AccountManager.Instance;
        if (account.isBackAfterWatchEpicReplayRow) BackFromEpicReplay();
        else base.Init(parentPanel);
        account.isBackAfterWatchEpicReplayRow = false;
    }

    /// <summary>Finds its place again after the player has watched one.</summary>
    private void BackFromEpicReplay() { }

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
