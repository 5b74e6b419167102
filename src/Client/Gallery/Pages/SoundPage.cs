/*
 * Supplies the key "sound", which GalleryScreen.Open compares with the name it is given, and two
 * titles.
 */
using Wadi.Engine;

namespace Wadi.Client;

internal sealed class SoundPage : GalleryPage
{
    public override string Name => "sound";
    public override string English => "Sound";
    public override string Arabic => "الصوت";

    public override void Build(Widget root) { }
}
