namespace Wadi.Studio;

/// <summary>Ways over the wadi, along z and so wide that railings stand on the outer tiles. One measure is 35 units.</summary>
internal static class Bridges
{
    public const float Size = 35;

    /// <summary>Planks between posts with ropes.</summary>
    public static Action<Sculpture> Planks(int light = 0xC98A50, int dark = 0xB87842, int rope = 0xC8324A) => clay =>
    {
        for (int i = 0; i < 9; i++)
        {
            float z = (i - 4) * 0.3f;
            clay.Lump(0.02f, new(i % 2 == 0 ? light : dark, 0.15f)).Box(0, 0.16f + 0.1f * MathF.Cos(z * 1.1f), z, 1.02f, 0.06f, 0.14f, 0.03f);
        }
        foreach (int side in new[] { -1, 1 })
        {
            float x = side * 1.06f;
            for (int i = -1; i <= 1; i++)
            {
                clay.Lump(0.01f, new(0x7A4424)).Limb(x, 0, i * 1.15f, x, 0.56f, i * 1.15f, 0.075f);
                clay.Lump(0.01f, Clay.Gold).Ball(x, 0.6f, i * 1.15f, 0.085f);
            }
            clay.Lump(0.02f, new(rope, 0.2f));
            for (int i = -1; i <= 0; i++)
                clay.Limb(x, 0.48f, i * 1.15f, x, 0.36f, i * 1.15f + 0.6f, 0.04f).Limb(x, 0.36f, i * 1.15f + 0.6f, x, 0.48f, (i + 1) * 1.15f, 0.04f);
        }
    };

    public static IEnumerable<Prop> Both(Action<Sculpture> bridge) =>
        [new(bridge, Tiles.X(Tiles.LeftLane), 2, Size), new(bridge, Tiles.X(Tiles.RightLane), 2, Size)];
}
