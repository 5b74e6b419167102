/*
 * Supplies the key "input" and the two titles GalleryScreen chooses between for this page.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class InputPage : GalleryPage
{
    public override string Name => "input";
    public override string English => "Input";
    public override string Arabic => "الإدخال";

    public override void Build(Widget root) { }
}
