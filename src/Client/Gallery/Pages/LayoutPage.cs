/*
 * Supplies the key "layout" and this page's title in English and in Arabic.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class LayoutPage : GalleryPage
{
    public override string Name => "layout";
    public override string English => "Layout";
    public override string Arabic => "الترتيب";

    public override void Build(Widget root) { }
}
