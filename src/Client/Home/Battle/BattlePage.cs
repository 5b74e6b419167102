using System.Numerics;
using Wadi.Client.Account;
using Wadi.Client.Base;
using Wadi.Client.Lobby;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>Where the player begins: the arena reached, the way into a battle, and the chests that battles bring.</summary>
public sealed partial class BattlePage : BasePage
{
    private Atlas? _island;

    /// <summary>What the shortcuts count, by their pictures.</summary>
    private readonly Dictionary<string, Mark> _news = [];

    public override void Init(Panel parentPanel)
    {
        base.Init(parentPanel);
        if (isFirstInit) Build();
        isFirstInit = false;

        AccountManager account = AccountManager.Instance;
        _name.Text = account.displayName.Length > 0 ? account.displayName : Application.Texts.Get("Text_You");
        _name.At = _name.At with { Y = account.IsInClan() ? 11 : 0 };
        _clanFlag.Object.Active = account.IsInClan();
        _clanName.Text = account.clanInfo?.clanName ?? "";
        _trophies.Text = $"{account.trophy:N0}";
        _arenaRibbon.Label.Text = Utils.GetUnlockArenaName(account.arena) ?? "";
        ShowArena(Utils.GetArenaThumbnailName(account.arena) ?? "");
        CancelCall(nameof(UpdateTime));
        CallLater(UpdateTime, 0, 0.2f);
        UpdateTime();
        TellLanguage(account);
    }

    /// <summary>The lobby may have missed the player's choice, or know that of another device.</summary>
    private void TellLanguage(AccountManager account)
    {
        bool isEnglish = !Application.Texts.IsArabic;
        if (isEnglish != (account.language == "EN")) LobbyConnection.Instance.SetLanguage(isEnglish ? "en" : "ar", shouldRestartGame: false);
    }

    private void ShowNews(string shortcut, int count)
    {
        _news[shortcut].Text = $"{count}";
        _news[shortcut].Object.Active = count > 0;
    }

    /// <summary>Each island has a sheet of its own, of which only one is ever needed here.</summary>
    private void ShowArena(string picture)
    {
        if (_arena.Source.Name == picture) return;
        if (_island != null) Application.Atlases.Unload(_island);
        _island = Application.Atlases.Load("pictures/islands/" + picture);
        _arena.Source = picture;
        _arena.Snap();
    }

    private static void Train() => LobbyConnection.Instance.Screens.StartTraining();

    /// <summary>What stands behind most buttons is still being built. Said above the arena's name, so that both can be read.</summary>
    internal static void SayLater() =>
        HUD.Instance.ShowTextWithBackground(Application.Current.Texts.Get("Text_Later"), Rgba.White, Global.screenCenter * new Vector2(1, 1.13f));
}
