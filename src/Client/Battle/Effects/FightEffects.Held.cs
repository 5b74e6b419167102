using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Client.Ui.Bursts;

namespace Wadi.Client.Battles;

/// <summary>What somebody wears for a while: the whirl of a blow all round, the glow of gathered strength. It moves with him.</summary>
public static partial class FightEffects
{
    private static readonly Dictionary<ViewPart, EffectPart[]> Held = new()
    {
        [ViewPart.Whirl] = [Whirl(34, -900, 0xFFFFFF), Whirl(26, -1300, 0xFFE9A0), Trail(["VxStreak"], 8, 0xFFF3C4, 0.16f, 30)],
        [ViewPart.Charge] = [Aura(30, 0xA05A10) with { At = new(0, 7) }, Trail(Puffs, 10, Sand, 0.35f, 30), Glitter(14, 16, 18, 9, 0xFFD23C, 16)],
        [ViewPart.Trail] = [Trail(Puffs, 12, 0xE8C898, 0.5f, 34), Rising("VxStone0", 12, 7, 5, 0xFFFFFF, 26, 0.4f, 300)],
        [ViewPart.Flare] = [Aura(36, 0xB05A10) with { At = new(0, 14) }, Glitter(20, 14, 12, 10, 0xFF9A2E, 40) with { At = new(0, 12) }],
    };

    /// <summary>The template's name; the king's gun is a part of his palace's picture instead.</summary>
    public static string HeldName(ViewPart part) => $"VxHeld{part}";

    /// <summary>A bright ring flat round the body that turns too fast to be followed.</summary>
    private static Spray Whirl(float size, float spin, uint color) => new(new()
    {
        Sprites = ["VxSwirl"], Loops = true, Bursts = [(0, 1)], Life = 1, Size = size, Spin = spin, ColorOverLife = Rgba.Hex(color, 0.8f),
    })
    { IsFlat = true, At = new(0, 6) };
}
