using Wadi.Engine;
using static Wadi.Client.Bursts;

namespace Wadi.Client;

/// <summary>
/// Every effect of a battle by its name, in the field's units: a troop is some 20 high, a tile 12 wide. To change one,
/// change its line and look at it in the gallery.
/// </summary>
public static partial class FightEffects
{
    private const string Folder = "EffectVx/EffectPrefab/";

    private static readonly string[] Stones = ["VxStone0", "VxStone1"];

    private static readonly Dictionary<string, EffectPart[]> All = Collect();

    /// <summary>Makes them known to the pools.</summary>
    public static void AddTo(Templates templates)
    {
        foreach ((string name, EffectPart[] parts) in All) templates.Add(Folder + name, Layer.Default, () => EffectPart.Make(parts));
    }

    private static Dictionary<string, EffectPart[]> Collect() => new()
    {
        ["VxTroopDeployment1"] = [Wave(34), Dust(9, 12, 13)],
        ["VxTroopDeployment2"] = [Wave(54), Dust(13, 17, 20), Debris(6, 16, 6, Stones)],
        ["VxPlaceBuilding"] = [Wave(70), Dust(16, 20, 27), Debris(8, 22, 7, Stones)],
        ["VxHitallunit"] = [Hit(17), Hit(9, 0xFFFFFF, 0.14f), Sparks(7, 13)],
        ["Die"] = [Smoke(7, 15, 9, rise: 12), Sparks(6, 14, 0xFFE9A0)],
        ["VxFireballExplosion1"] =
        [
            Flash(34), Mark("VxScorch", 50), Wave(74, 0xFFE0A0), Smoke(8, 20, 26, 0xB08A80, 0.8f, 14, delay: 0.1f), Blast(50), Sparks(14, 34, size: 13),
            Debris(7, 26, 6, Stones),
        ],
    };
}
