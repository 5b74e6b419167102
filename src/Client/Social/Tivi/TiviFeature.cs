using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Social;

/// <summary>Great battles to watch.</summary>
public sealed class TiviFeature : Feature
{
    public override void AddTemplates(Templates templates) =>
        templates.Add(PoolTemplates.Game + "TiviPage/TiviContent", Layer.ScrollViewPanel, static () => new TiviPage());
}
