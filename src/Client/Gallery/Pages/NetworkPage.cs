/*
 * Supplies the key "network" and the page title for either language of the gallery.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class NetworkPage : GalleryPage
{
    public override string Name => "network";
    public override string English => "Network";
    public override string Arabic => "الشبكة";

    public override void Build(Widget root) { }
}
