/*
 * Supplies the key "labels", by which GalleryScreen.Open can find this page, and its two titles.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class LabelsPage : GalleryPage
{
    public override string Name => "labels";
    public override string English => "Labels";
    public override string Arabic => "النصوص";

    public override void Build(Widget root) { }
}
