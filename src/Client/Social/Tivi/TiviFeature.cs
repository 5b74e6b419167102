using Wadi.Client.Base;
using Wadi.Client.Home;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Social;

/// <summary>Great battles to watch.</summary>
public sealed class TiviFeature : Feature
{
    public override void AddTemplates(Templates templates) =>
        templates.Add(PoolTemplates.Game + "TiviPage/TiviContent", Layer.ScrollViewPanel, static () => new TiviPage());

    public override IEnumerable<(string Name, Action Open)> Shots() =>
    [
        ("channel", static () => Open(static _ => { })),
        ("channel-empty", static () => Open(static page => page.Pretend(_ => page.Fill([])))),
        ("channel-loading", static () => Open(static page => page.Pretend(null))),
        ("channel-failed", static () => Open(static page => page.Pretend(static state => state.Fail()))),
    ];

    private static void Open(Action<TiviPage> then)
    {
        GameUIManager home = GameUIManager.Instance!;
        home.MoveToPage(Pages.Tivi, immediate: false);
        // Once it is there.
        var page = (TiviPage)home.contentGameUI.tiviPage!;
        page.CallLater(() => then(page), 1);
    }
}
