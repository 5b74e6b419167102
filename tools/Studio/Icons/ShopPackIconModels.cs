using System.Numerics;

namespace Wadi.Studio;

/// <summary>Builds the packs in which the shop sells coins and pearls: a handful, a bag, a crate and a boat.</summary>
internal static class ShopPackIconModels
{
    private static readonly Material Sack = new(0xD9A868, 0.15f), Planks = new(0xB8763E, 0.25f, Pattern: Pattern.Planks),
        Hull = new(0x9C5A30, 0.25f, Pattern: Pattern.Planks);

    /// <summary>Adds one coin or pearl at a position. The index is that of the piece in the heap.</summary>
    public delegate void HeapPieceBuilder(Sculpture clay, Vector3 at, int index);

    public static void BuildHeapCoin(Sculpture clay, Vector3 at, int index) =>
        RewardIconModels.BuildSmallCoin(clay, at, 34 * MathF.Sin(index * 2.4f), 34 * MathF.Cos(index * 1.7f), 0.2f);

    public static void BuildHeapPearl(Sculpture clay, Vector3 at, int index) =>
        clay.Lump(0.01f, new(index % 3 == 0 ? 0xFFD2E0 : index % 3 == 1 ? 0xFFF4EE : 0xDCE6FA, 1.3f, Glow: 0.1f))
            .Ball(at.X, at.Y + 0.03f, at.Z, 0.16f);

    /// <summary>Builds pearls that roll out of their shell.</summary>
    public static void BuildHandfulOfPearls(Sculpture clay)
    {
        RewardIconModels.BuildPearlInShell(clay);
        BuildHeap(clay, BuildHeapPearl, 5, new(0.66f, 0, 0.2f), 0.1f, new(0, 0, 0.86f));
    }

    public static void BuildFilledBag(Sculpture clay, HeapPieceBuilder buildPiece)
    {
        clay.Lump(0.14f, Sack).Egg(0, 0.4f, 0, 0.6f, 0.42f, 0.5f).Limb(0, 0.6f, 0, 0, 0.84f, 0, 0.46f, 0.36f).Cut(new(0x8A5A34))
            .Cone(0, 1.2f, 0, 0.14f, 0.28f, 0.34f);
        clay.Lump(0.03f, Material.Rug).Ring(0, 0.84f, 0, 0.43f, 0.05f).Limb(0.1f, 0.84f, 0.42f, 0.2f, 0.6f, 0.52f, 0.05f, 0.03f)
            .Limb(0.1f, 0.84f, 0.42f, 0, 0.58f, 0.54f, 0.05f, 0.03f);
        using (clay.At(0, 1.08f, 0)) BuildHeap(clay, buildPiece, 14, new(0.36f, 0.22f, 0.32f), 0.02f);
        BuildHeap(clay, buildPiece, 3, new(0.2f, 0, 0.1f), 0.06f, new(0.62f, 0, 0.42f));
    }

    public static void BuildFilledCrate(Sculpture clay, HeapPieceBuilder buildPiece)
    {
        clay.Lump(0.02f, Planks).Box(0, 0.34f, 0, 0.7f, 0.34f, 0.5f, 0.04f).Cut(new(0x5A3420)).Box(0, 0.7f, 0, 0.62f, 0.3f, 0.42f);
        foreach (int x in new[] { -1, 1 })
            foreach (int z in new[] { -1, 1 })
                clay.Lump(0.02f, new(0x7A4424, 0.3f)).Box(x * 0.68f, 0.36f, z * 0.48f, 0.07f, 0.38f, 0.07f);
        using (clay.At(0, 0.56f, 0)) BuildHeap(clay, buildPiece, 26, new(0.56f, 0.36f, 0.38f), 0.02f);
    }

    /// <summary>Builds a small sailing boat (dhow) with a full load.</summary>
    public static void BuildFilledBoat(Sculpture clay, HeapPieceBuilder buildPiece)
    {
        clay.Lump(0.12f, Hull).Egg(0, 0.42f, 0, 1.05f, 0.4f, 0.48f).Limb(0.7f, 0.4f, 0, 1.16f, 0.94f, 0, 0.2f, 0.06f)
            .Limb(-0.7f, 0.4f, 0, -1.02f, 0.82f, 0, 0.22f, 0.14f)
            .Cut(new(0x5A3420)).Box(0, 0.98f, 0, 0.82f, 0.42f, 0.36f, 0.1f).Paint(Material.Cream).Box(0, 0.46f, 0, 2, 0.045f, 1);
        clay.Lump(0.02f, Material.Gold).Ball(1.18f, 1, 0, 0.1f);
        clay.Lump(0.01f, new(0x7A4424)).Limb(-0.1f, 0.5f, -0.1f, 0, 2.1f, -0.1f, 0.055f, 0.04f)
            .Limb(-0.72f, 1.1f, -0.06f, 0.62f, 2.1f, -0.06f, 0.035f);
        clay.Lump(0.02f, Material.Cream).Triangle(new(-0.7f, 1.08f, -0.04f), new(0.6f, 2.06f, -0.04f), new(0.74f, 1.06f, 0.06f), 0.03f)
            .Paint(new(0xE8413F, 0.2f)).Box(0, 1.3f, 0, 2, 0.09f, 1);
        using (clay.At(0, 0.66f, 0)) BuildHeap(clay, buildPiece, 30, new(0.74f, 0.34f, 0.32f), 0.02f);
    }

    /// <summary>
    /// Builds a round heap. Each piece is rotated by the golden angle from the last one, so that the pieces do not lie in rows.
    /// </summary>
    private static void BuildHeap(Sculpture clay, HeapPieceBuilder buildPiece, int pieceCount, Vector3 size, float bottomY, Vector3 at = default)
    {
        for (int i = 0; i < pieceCount; i++)
        {
            float share = MathF.Sqrt((i + 0.5f) / pieceCount), angle = i * 2.39996f;
            buildPiece(clay, at + new Vector3(MathF.Sin(angle) * share * size.X, bottomY + size.Y * (1 - share * share),
                MathF.Cos(angle) * share * size.Z), i);
        }
    }
}
