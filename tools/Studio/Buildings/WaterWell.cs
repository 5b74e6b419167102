namespace Wadi.Studio;

/// <summary>A wheel with jars lifts elixir out of the ground, drop by drop.</summary>
internal sealed class WaterWell : Building
{
    private const int Jars = 6;

    private static readonly Clay Elixir = new(0x22D8CC, 1, Glow: 0.55f), Pot = new(0xC8663E, 0.35f);

    public override IEnumerable<Look> Looks =>
    [
        new(Name, (clay, time) =>
        {
            clay.Lump(0.04f, Masonry.Stone).Cone(0, 0.24f, 0.1f, 0.24f, 0.78f, 0.72f, 0.04f).Cut(new(0xB98A54)).Cone(0, 0.5f, 0.1f, 0.3f, 0.58f, 0.58f);
            clay.Lump(0.02f, Clay.Plaster).Ring(0, 0.48f, 0.1f, 0.66f, 0.09f);
            clay.Lump(0.01f, Elixir).Cone(0, 0.34f, 0.1f, 0.05f, 0.6f, 0.6f);
            using var frame = clay.At(0, 0, 0, turn: 52);
            foreach (int side in new[] { -1, 1 })
            {
                clay.Lump(0.02f, Clay.Wood).Limb(side * 0.74f, 0, -0.06f, side * 0.6f, 1.1f, -0.06f, 0.08f);
                clay.Lump(0.01f, Clay.Gold).Ball(side * 0.6f, 1.1f, -0.06f, 0.1f);
                clay.Lump(0.02f, Masonry.Cloth).Leaf(new(side * 0.66f, 1.02f, 0.04f), new(side * 0.9f, 0.92f, 0.04f), new(side * 0.72f, 0.6f, 0.06f), 0.03f);
            }
            clay.Lump(0.01f, Clay.DarkWood).Limb(-0.6f, 1.08f, -0.06f, 0.6f, 1.08f, -0.06f, 0.05f);
            using var wheel = clay.At(0, 1.08f, -0.06f, roll: -90);
            clay.Lump(0.01f, Clay.Wood).Ring(0, -0.12f, 0, 0.56f, 0.05f).Ring(0, 0.12f, 0, 0.56f, 0.05f);
            for (int i = 0; i < Jars; i++)
                using (clay.At(0, 0, 0, turn: (i + time) * 360f / Jars))
                {
                    clay.Lump(0.01f, Masonry.Team).Limb(0, 0, 0, 0, 0, 0.56f, 0.045f);
                    clay.Lump(0.03f, Pot).Egg(0, 0, 0.62f, 0.12f, 0.13f, 0.14f);
                    clay.Lump(0.01f, Elixir).Ball(0.02f, 0, 0.74f, 0.075f);
                }
        }, 6) { Rate = 9 },
    ];
}
