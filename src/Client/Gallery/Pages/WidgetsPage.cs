/*
 * Supplies the key "widgets" and the page's title, once in English and once in Arabic.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class WidgetsPage : GalleryPage
{
    public override string Name => "widgets";
    public override string English => "Widgets";
    public override string Arabic => "العناصر";

    public override void Build(Widget root) { }
}
