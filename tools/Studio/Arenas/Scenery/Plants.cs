using System.Numerics;

namespace Wadi.Studio;

/// <summary>What grows around the battlefields.</summary>
internal static class Plants
{
    private static readonly Clay Bark = new(0x9A6A3E, 0.1f), PaleBark = new(0xB98450, 0.1f), Leaf = new(0x4FA83C, 0.15f), PaleLeaf = new(0x7CCB4E, 0.15f);

    /// <summary>A date palm whose top hangs over to one side by so much.</summary>
    public static Action<Sculpture> Palm(float bend, int seed = 0, float height = 2.4f) => clay =>
    {
        const int rings = 8;
        Vector3 at = default;
        for (int i = 1; i <= rings; i++)
        {
            Vector3 next = new(bend * i * i / (rings * rings), height * i / rings, 0);
            clay.Lump(0.02f, i % 2 == 0 ? Bark : PaleBark).Limb(at, next, 0.16f - i * 0.008f, 0.115f - i * 0.005f);
            at = next;
        }
        for (int i = 0; i < 11; i++)
            using (clay.At(at.X, at.Y, 0, turn: i * 32.7f + seed * 13)) Frond(clay, i % 2 == 0);
        clay.Lump(0.03f, new(0xE07A22, 0.3f));
        for (int i = 0; i < 6; i++) clay.Ball(at.X + 0.17f * MathF.Sin(i * 1.05f), at.Y - 0.11f, 0.17f * MathF.Cos(i * 1.05f), 0.09f);
    };

    private static void Frond(Sculpture clay, bool isUpper)
    {
        float up = isUpper ? 0.34f : 0.14f, far = isUpper ? 1.3f : 1.12f;
        Vector3 root = new(0, 0.05f, 0.04f), rise = new(0, up, 0.48f), fall = new(0, up * 0.55f, 0.92f), tip = new(0, -0.28f, far);
        clay.Lump(0.02f, isUpper ? Leaf : PaleLeaf);
        foreach (int side in new[] { -1, 1 })
        {
            Vector3 near = new(side * 0.17f, up - 0.16f, 0.44f), end = new(side * 0.15f, up * 0.55f - 0.17f, 0.86f);
            clay.Leaf(root, rise, near, 0.022f).Leaf(rise, near, end, 0.022f).Leaf(rise, fall, end, 0.022f).Leaf(fall, end, tip, 0.022f);
        }
    }

    public static void Reeds(Sculpture clay)
    {
        for (int i = 0; i < 11; i++)
        {
            float reach = 0.08f + 0.03f * i, x = MathF.Sin(i * 2.4f) * reach, z = MathF.Cos(i * 2.4f) * reach;
            clay.Lump(0.01f, i % 2 == 0 ? Leaf : PaleLeaf).Limb(x, 0, z, x * 2.1f, 0.62f + 0.1f * MathF.Sin(i * 3), z * 2.1f, 0.065f, 0.012f);
        }
    }

    /// <summary>A round bush, with flowers where a colour is given.</summary>
    public static Action<Sculpture> Bush(int color = 0x5FAE45, int flowers = -1) => clay =>
    {
        clay.Lump(0.1f, new(color, 0.1f)).Ball(-0.28f, 0.24f, 0, 0.32f).Ball(0.24f, 0.28f, -0.06f, 0.36f).Ball(0.02f, 0.2f, 0.24f, 0.3f).Ball(0.02f, 0.5f, -0.08f, 0.26f);
        if (flowers < 0) return;
        clay.Lump(0.01f, new(flowers, 0.2f));
        for (int i = 0; i < 9; i++) clay.Ball(0.46f * MathF.Sin(i * 2.4f), 0.34f + 0.2f * MathF.Cos(i * 1.7f), 0.2f + 0.22f * MathF.Cos(i * 2.4f), 0.065f);
    };
}
