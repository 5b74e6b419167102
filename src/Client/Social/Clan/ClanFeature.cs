using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Social;

/// <summary>Clans and their chest.</summary>
public sealed class ClanFeature : Feature
{
    public override void AddTemplates(Templates templates) =>
        templates.Add(PoolTemplates.Game + "ClanPage/MainClanPanel", Layer.ScrollViewPanel, static () => new MainClanPage());
}
