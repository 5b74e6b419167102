using Wadi.Client.Account;
using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Home;

/// <summary>What lies over all home pages: the strip at the top and the tabs at the bottom.</summary>
public sealed class TopGameUI : Component
{
    private readonly Panel panel = new() { Depth = 10 };

    public TopGameUI()
    {
        Object.Layer = Layer.TopUI;
        Parts.Add(panel);
        Children.Add(camera = InterfaceCamera.For(Layers.TopUI, order: 10));
        Children.Add(topBar);
        Children.Add(new Widget { Size = default, Parts = { new Anchor { Bottom = (0, 0) } }, Children = { bottomBar } });
        topBar.BuyGold.Add(static page => GameUIManager.Instance!.MoveToPage(page, false), Pages.Shop);
        topBar.BuyGems.Add(static page => GameUIManager.Instance!.MoveToPage(page, false), Pages.Shop);
    }

    public Camera camera { get; }
    public TopBar topBar { get; } = new();
    public BottomBar bottomBar { get; } = new();

    public void Init()
    {
        bottomBar.Init();
        UpdateExpAndLevelUI();
        UpdateGoldAndGemUI();
        topBar.ShowBuyButtons(AccountManager.Instance.IsFinishedTraining());
        if (ScrollerManager.Instance.GetActivePageIndex() < (int)Pages.Clan) topBar.Fadein(0);
    }

    public void Show() => panel.Object.Alpha = 1;
    public void Hide() => panel.Object.Alpha = 0;

    public void UpdateGoldAndGemUI()
    {
        topBar.SetGold(AccountManager.Instance.gold);
        topBar.SetGem(AccountManager.Instance.gem);
    }

    public void UpdateExpAndLevelUI()
    {
        AccountManager account = AccountManager.Instance;
        bool isHighest = account.level >= GameConstants.PLAYER_MAX_LEVEL;
        int most = isHighest ? GameConstants.PLAYER_MAX_EXP : TowerLevelReference.Get(account.level)?.expForNextLevel ?? 0;
        topBar.SetLevelProgressBar(account.level, isHighest ? most : account.exp, most);
    }

    // Both live as long as the game.
    protected override void OnCreated() => AccountManager.Instance.Changed += Follow;

    /// <summary>Whatever pays or costs something shows here.</summary>
    private void Follow(AccountPart part)
    {
        if (part == AccountPart.Money)
        {
            UpdateGoldAndGemUI();
            UpdateExpAndLevelUI();
        }
        if (part is AccountPart.Money or AccountPart.Cards) bottomBar.CheckCardNotice();
    }
}
