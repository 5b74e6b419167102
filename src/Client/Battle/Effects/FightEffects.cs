using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>
/// Every effect of a battle by its name, in the field's units: a troop is some 20 high, a tile 12 wide. What is turned to
/// its target is written as if that stood above it. To change an effect, change its lines and look at it in the gallery.
/// </summary>
public static partial class FightEffects
{
    /// <summary>Makes them known to the pools.</summary>
    public static void AddTo(Templates templates)
    {
        foreach (Dictionary<string, EffectPart[]> kind in new[] { Arrivals, Hits, Shots, Blasts, Spells, Ends, Held })
            foreach ((string name, EffectPart[] parts) in kind) templates.Add(PoolTemplates.Effects + name, Layer.Default, () => EffectPart.Make(parts));
        foreach ((string name, EffectPart[] parts) in Flights) templates.Add(PoolTemplates.Effects + name, Layer.Default, () => MakeFlying(parts));
        templates.Add("Prefabs/Common/" + nameof(DeployTimer), Layer.Default, static () => new DeployTimer());
        templates.Add(PoolTemplates.Effects + nameof(VxElixirGlow), Layer.Default, static () => new VxElixirGlow());
    }

    private static BaseEffect MakeFlying(EffectPart[] parts)
    {
        BaseEffect effect = EffectPart.Make(parts);
        effect.Parts.Add(new BaseProjectile());
        return effect;
    }
}
