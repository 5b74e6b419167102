using Wadi.Engine;

namespace Wadi.Client;

internal sealed class PicturesPage : GalleryPage
{
    public override string Name => "pictures";
    public override string English => "Pictures";
    public override string Arabic => "الصور";

    public override void Build(Widget root) { }
}
