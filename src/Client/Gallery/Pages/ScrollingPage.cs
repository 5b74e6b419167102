/*
 * Supplies the key "scrolling" and the English and Arabic titles that go with it.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class ScrollingPage : GalleryPage
{
    public override string Name => "scrolling";
    public override string English => "Scrolling";
    public override string Arabic => "التمرير";

    public override void Build(Widget root) { }
}
