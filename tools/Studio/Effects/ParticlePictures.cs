namespace Wadi.Studio;

/// <summary>Pictures of small particles, for example stones, splinters, drops, feathers and coins.</summary>
internal static class ParticlePictures
{
    private const int RotationFrameCount = 8;

    private static readonly Material Stone = new(0xE8CFA4, 0.05f), White = new(0xFFFFFF, 0.1f, Glow: 0.3f), Hay = new(0xE9C85A),
        Ice = new(0xA8ECFF, 1, Glow: 0.45f), IceCore = new(0xF2FDFF, 1, Glow: 0.6f);

    public static IEnumerable<LazyPicture> All =>
    [
        MakeParticlePicture("Stone0", 40, clay => BuildRock(clay, 0.5f, 0.42f, 20)),
        MakeParticlePicture("Stone1", 40, clay => BuildRock(clay, 0.42f, 0.34f, -35)),
        MakeParticlePicture("Brick", 48, BuildBrick),
        MakeParticlePicture("Splinter", 48, BuildWoodSplinter),
        MakeParticlePicture("Shard0", 48, clay => BuildIceCrystal(clay, 0.84f, 0.26f)),
        MakeParticlePicture("Shard1", 40, clay => BuildIceCrystal(clay, 0.6f, 0.34f)),
        MakeParticlePicture("Drop", 40, clay => clay.Lump(0.06f, White).Ball(0, -0.3f, 0, 0.48f).Limb(0, -0.2f, 0, 0.05f, 0.86f, 0, 0.36f, 0.02f)),
        MakeParticlePicture("Bubble", 48, BuildBubble),
        MakeParticlePicture("Feather", 56, BuildFeather),
        MakeParticlePicture("Leaf", 40, BuildLeaf),
        MakeParticlePicture("Straw", 44, BuildStraw),
        MakeParticlePicture("Page", 52, BuildPoemPage),
        MakeParticlePicture("Chevron", 56, clay => clay.Lump(0.02f, White).Limb(-0.6f, -0.3f, 0, 0, 0.36f, 0, 0.2f).Limb(0.6f, -0.3f, 0, 0, 0.36f, 0, 0.2f)),
        MakeParticlePicture("Pearl", 64, BuildPearl),
        MakeParticlePicture("Star", 72, BuildStar),
        AnimationFramePainter.MakeFramePicture("Arrow", 64, 1, 1.5f, BuildStuckArrow, pivotHeight: 0.14f),
        AnimationFramePainter.MakeFramePicture("Ice", 120, 1.1f, 1.7f, BuildIceCrystalCluster, pivotHeight: 0.16f),
        .. AnimationFramePainter.MakeFrames("Coin_", RotationFrameCount, 80, 0.78f, 2, BuildCoin),
        .. AnimationFramePainter.MakeFrames("Cloth_", RotationFrameCount, 44, 1, 1.3f, BuildClothScrap),
    ];

    private static LazyPicture MakeParticlePicture(string name, int sizePixels, Action<Sculpture> build) =>
        AnimationFramePainter.MakeFramePicture(name, sizePixels, 1.04f, sizePixels < 50 ? 1.3f : 1.8f, build);

    private static void BuildRock(Sculpture clay, float halfWidth, float halfHeight, float rollDegrees)
    {
        using var _ = clay.At(0, 0, 0, tip: 20, turn: 30, roll: rollDegrees);
        clay.Lump(0.05f, Stone).Box(0, 0, 0, halfWidth, halfHeight, halfWidth, 0.12f)
            .Box(0.2f, 0.16f, 0, halfWidth * 0.7f, halfHeight, halfWidth * 0.7f, 0.1f, taper: -0.3f);
    }

    private static void BuildBrick(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, tip: 24, turn: 35, roll: 12);
        clay.Lump(0.03f, Stone).Box(0, 0, 0, 0.68f, 0.36f, 0.4f, 0.08f).Cut(new(0xC99F6E)).Ball(0.74f, 0.4f, 0.3f, 0.34f);
    }

    private static void BuildWoodSplinter(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, roll: 8);
        clay.Lump(0.01f, new(0xB8703F)).Box(0.02f, -0.4f, 0, 0.2f, 0.36f, 0.1f)
            .Triangle(new(-0.2f, -0.8f, 0), new(0.24f, -0.7f, 0), new(0.04f, 0.86f, 0), 0.1f);
    }

    private static void BuildIceCrystal(Sculpture clay, float height, float radius)
    {
        using var _ = clay.At(0, 0, 0, turn: 20);
        clay.Lump(0.01f, Ice).Cone(0, height * 0.4f, 0, height * 0.56f, radius, 0.02f, 0.02f).Cone(0, -height * 0.5f, 0, height * 0.44f, 0.05f, radius, 0.02f);
        clay.Lump(0.01f, IceCore).Limb(-0.08f, -height * 0.4f, 0.3f, -0.06f, height * 0.4f, 0.3f, 0.08f, 0.02f);
    }

    /// <summary>Builds a group of ice crystals that grow out of the ground.</summary>
    private static void BuildIceCrystalCluster(Sculpture clay)
    {
        (float X, float High, float Wide, float Lean)[] crystals =
            [(-0.5f, 0.9f, 0.2f, 24), (0.46f, 1, 0.2f, -20), (0.72f, 0.56f, 0.16f, -44), (-0.76f, 0.5f, 0.15f, 46), (0, 1.5f, 0.28f, 3)];
        foreach ((float x, float high, float wide, float lean) in crystals)
            using (clay.At(x * 0.6f, 0, 0.2f * (1 - high), turn: 20, roll: lean))
            {
                clay.Lump(0.01f, Ice).Cone(0, high * 0.34f, 0, high * 0.4f, wide * 0.7f, wide, 0.02f)
                    .Cone(0, high * 0.84f, 0, high * 0.14f, wide, 0.02f, 0.02f);
                clay.Lump(0.01f, IceCore).Limb(-wide * 0.4f, 0.1f, wide, -wide * 0.3f, high * 0.6f, wide, wide * 0.24f, wide * 0.1f);
            }
    }

    private static void BuildBubble(Sculpture clay) => clay.Lump(0.02f, new(0xFFFFFF, 0.8f, Glow: 0.4f)).Ball(0, 0, 0, 0.82f)
        .Paint(new(0xBBAAB4, 0.8f, Glow: 0.3f)).Ball(0.12f, -0.14f, 0.5f, 0.62f);

    private static void BuildPearl(Sculpture clay) => clay.Lump(0.01f, new(0xFFECF2, 1.3f, Glow: 0.12f)).Ball(0, 0, 0, 0.86f)
        .Paint(new(0xE0D0F4, 1.3f, Glow: 0.1f)).Ball(0.3f, -0.5f, 0.5f, 0.62f);

    private static void BuildFeather(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, roll: -14);
        clay.Lump(0.06f, White).Limb(0, -0.3f, 0, 0.1f, 0.66f, 0, 0.28f, 0.12f).Limb(-0.12f, -0.1f, 0, -0.2f, 0.2f, 0, 0.16f, 0.1f)
            .Cut(White).Triangle(new(0.3f, -0.1f, 0), new(0.5f, 0.12f, 0), new(0.12f, 0.04f, 0), 0.04f);
        clay.Lump(0.02f, new(0xD0B8C0)).Limb(-0.06f, -0.92f, 0.3f, 0.08f, 0.5f, 0.3f, 0.05f, 0.02f);
    }

    private static void BuildLeaf(Sculpture clay)
    {
        clay.Lump(0.02f, Material.Leaf);
        foreach (float side in new[] { -0.36f, 0.36f }) clay.Triangle(new(0, -0.85f, 0), new(side, 0, 0.1f), new(0, 0.85f, 0), 0.06f);
    }

    private static void BuildStraw(Sculpture clay) => clay.Lump(0.02f, Hay).Limb(-0.3f, -0.8f, 0, 0.2f, 0.8f, 0, 0.1f)
        .Limb(0.4f, -0.7f, 0.2f, -0.2f, 0.5f, 0.2f, 0.09f).Limb(-0.6f, -0.3f, 0.1f, 0.5f, 0.4f, 0.1f, 0.08f);

    private static void BuildPoemPage(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, roll: 10, turn: 14);
        clay.Lump(0.02f, new(0xFFF3D8, 0.05f, Glow: 0.2f)).Box(0, 0, 0, 0.56f, 0.74f, 0.05f).Limb(-0.56f, 0.74f, 0.04f, 0.56f, 0.74f, 0.04f, 0.12f)
            .Paint(new(0x5A3A50));
        for (int i = 0; i < 4; i++) clay.Box(0.06f * (i % 2), 0.4f - i * 0.28f, 0, 0.36f - 0.07f * (i % 3), 0.045f, 0.2f, 0.01f);
    }

    private static void BuildStuckArrow(Sculpture clay)
    {
        clay.Lump(0.05f, Material.Sand).Egg(0, 0, 0.1f, 0.3f, 0.14f, 0.3f);
        using var _ = clay.At(0.3f, 1.5f, 0, tip: 90, roll: -12);
        WeaponModels.BuildArrow(clay, 1.6f);
    }

    private static void BuildCoin(Sculpture clay, float turnProgress)
    {
        const float HalfThickness = 0.13f, Radius = 0.68f, FaceRadius = Radius * 0.76f;
        using var _ = clay.At(0, 0, 0, tip: 90, turn: 180 * turnProgress);
        clay.Lump(0.02f, Material.Gold).Cone(0, 0, 0, HalfThickness, Radius, Radius, 0.05f)
            .Cut(new(0xF0A020, 0.5f, 0.5f)).Cone(0, HalfThickness, 0, 0.05f, FaceRadius, FaceRadius).Cone(0, -HalfThickness, 0, 0.05f, FaceRadius, FaceRadius);
        RewardIconModels.BuildStar(clay, HalfThickness * 0.7f, Radius * 0.38f);
        RewardIconModels.BuildStar(clay, -HalfThickness * 0.7f, Radius * 0.38f);
    }

    private static void BuildClothScrap(Sculpture clay, float turnProgress)
    {
        using var _ = clay.At(0, 0, 0, tip: 180 * turnProgress, roll: 25);
        clay.Lump(0.05f, White).Box(0, 0.32f, 0.07f, 0.52f, 0.38f, 0.05f).Box(0, -0.34f, -0.07f, 0.52f, 0.38f, 0.05f);
    }

    /// <summary>Builds a blue star, the symbol for experience points.</summary>
    private static void BuildStar(Sculpture clay)
    {
        clay.Lump(0.05f, new(0x6FB4FF, 0.8f, Glow: 0.4f)).Ball(0, 0, 0.1f, 0.4f);
        for (int i = 0; i < 5; i++)
            using (clay.At(0, 0, 0, roll: i * 72)) clay.Triangle(new(0, 0.84f, 0), new(0.26f, 0.36f, 0.18f), new(-0.26f, 0.36f, 0.18f), 0.1f);
    }
}
