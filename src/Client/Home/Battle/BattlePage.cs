using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Where the player begins: the arena reached, the way into a battle, and the chests that battles bring.</summary>
public sealed partial class BattlePage : BasePage
{
    public override void Init(Panel parentPanel)
    {
        base.Init(parentPanel);
        if (isFirstInit) Build();
        isFirstInit = false;

        AccountManager account = AccountManager.Instance;
        _name.Text = account.displayName;
        _trophies.Text = $"{account.trophy:N0}";
        _arenaRibbon.Label.Text = _chestArena.Text = Utils.GetUnlockArenaName(account.arena) ?? "";
        // Not every arena has been painted yet.
        string? picture = Utils.GetArenaThumbnailName(account.arena);
        _arena.Source = picture != null && Application.Atlases.Find(picture) != null ? picture : "";
        _arena.FitInto(new(460, 400));
        UIHelper.Instance.ConvertTimeToShortFormat(_unlocking, 8040, 2, hasAgoText: false, showSeconds: false, "");
        UIHelper.Instance.ConvertTimeToShortFormat(_locked, 43200, 2, hasAgoText: false, showSeconds: false, "");
    }

    /// <summary>What stands behind most buttons is still being built.</summary>
    private void SayLater() => HUD.Instance.ShowText(Application.Texts.Get("Text_Later"), Rgba.White);
}
