/*
 * Supplies the key "particles" together with the English and Arabic titles of this page.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class ParticlesPage : GalleryPage
{
    public override string Name => "particles";
    public override string English => "Particles";
    public override string Arabic => "الجسيمات";

    public override void Build(Widget root) { }
}
