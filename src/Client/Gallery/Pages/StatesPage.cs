/*
 * Shows one large chest above three small ones that run at speeds 0.5, 1 and 2. Build first makes
 * sure the toys' sheet is known to the atlases, then puts each chest from Chest into a niche.
 */
using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Authored animations: one definition moves four chests, each at its own speed.</summary>
internal sealed class StatesPage : GalleryPage
{
    public override string Name => "states";
    public override string English => "Animated states";
    public override string Arabic => "حالات متحركة";

    public override void Build(Widget root)
    {
        GalleryToys.Load(Application.Current);
        root.Children.Add(Exhibit.Niche(new(0, 170), new(546, 440), Exhibit.Sky(new(530, 424)), Chest(new(0, -150), 1.7f, 1)));
        float[] speeds = [0.5f, 1, 2];
        for (int i = 0; i < speeds.Length; i++)
            root.Children.Add(Exhibit.Niche(new(184 * (i - 1), -230), new(178, 320), Chest(new(0, -100), 0.8f, speeds[i])));
    }

    private static ChestToy Chest(Vector2 at, float scale, float speed)
    {
        // The time is divided by the speed, so taps keep pace with the animation: 5.2, 2.6 and
        // 1.3.
        var chest = new ChestToy { At = at, Speed = speed, TapsItself = 2.6f / speed };
        chest.Object.Scale = scale;
        return chest;
    }
}
