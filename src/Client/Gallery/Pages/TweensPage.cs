/*
 * Supplies the key "tweens" and a title for each of the gallery's two languages.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class TweensPage : GalleryPage
{
    public override string Name => "tweens";
    public override string English => "Tweens";
    public override string Arabic => "الحركات";

    public override void Build(Widget root) { }
}
