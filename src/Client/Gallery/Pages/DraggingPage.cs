/*
 * Supplies the key "dragging" and an English and an Arabic title for a gallery page.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class DraggingPage : GalleryPage
{
    public override string Name => "dragging";
    public override string English => "Drag and drop";
    public override string Arabic => "السحب والإفلات";

    public override void Build(Widget root) { }
}
