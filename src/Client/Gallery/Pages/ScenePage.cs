/*
 * Supplies the key "scene" and, for the gallery's title, its English and Arabic wording.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class ScenePage : GalleryPage
{
    public override string Name => "scene";
    public override string English => "Scene and time";
    public override string Arabic => "المشهد والوقت";

    public override void Build(Widget root) { }
}
