namespace Wadi.Studio;

/// <summary>Builds small objects such as jars, rocks and wells.</summary>
internal static class SmallDecorationModels
{
    public static Action<Sculpture> MakeJar(int color = 0xC8663E) => clay =>
    {
        clay.Lump(0.06f, new(color, 0.35f)).Egg(0, 0.4f, 0, 0.36f, 0.4f, 0.36f).Cone(0, 0.82f, 0, 0.1f, 0.17f, 0.2f, 0.03f).Cut(new(0x4A2418))
            .Ball(0, 0.98f, 0, 0.14f);
        clay.Paint(Material.Cream).Cone(0, 0.5f, 0, 0.04f, 0.6f, 0.6f, 0.01f).Paint(Material.Tile).Cone(0, 0.4f, 0, 0.03f, 0.6f, 0.6f, 0.01f);
    };

    /// <summary>Builds a group of rocks. The smallest one has the second colour.</summary>
    public static Action<Sculpture> MakeRocks(int color = 0xD8A468, int smallestRockColor = 0xE9BD80) => clay =>
    {
        clay.Lump(0.06f, new(color, 0.05f)).Box(-0.2f, 0.22f, 0, 0.36f, 0.26f, 0.3f, 0.14f, -0.2f).Box(0.35f, 0.13f, 0.18f, 0.24f, 0.16f, 0.2f, 0.1f, -0.2f);
        clay.Lump(0.04f, new(smallestRockColor, 0.05f)).Box(0.08f, 0.12f, 0.42f, 0.15f, 0.12f, 0.13f, 0.08f, -0.2f);
    };

    public static void BuildWell(Sculpture clay)
    {
        clay.Lump(0.03f, new(0xF0CF94, 0.1f, Pattern: Pattern.Stones)).Cone(0, 0.3f, 0, 0.3f, 0.7f, 0.64f, 0.05f).Cut(new(0xB98A54))
            .Cone(0, 0.8f, 0, 0.42f, 0.5f, 0.5f, 0.01f);
        clay.Lump(0.02f, Material.Plaster).Ring(0, 0.6f, 0, 0.58f, 0.09f);
        clay.Lump(0.01f, new(0x2FE0D0, 1, Glow: 0.5f)).Cone(0, 0.46f, 0, 0.06f, 0.5f, 0.5f, 0.01f);
        clay.Lump(0.01f, new(0x9A6A3E)).Limb(-0.58f, 0.5f, 0, -0.58f, 1.5f, 0, 0.06f).Limb(0.58f, 0.5f, 0, 0.58f, 1.5f, 0, 0.06f)
            .Limb(-0.62f, 1.25f, 0, 0.62f, 1.25f, 0, 0.05f);
        clay.Lump(0.04f, new(Material.TeamColor, 0.15f)).Box(0, 1.68f, 0, 0.62f, 0.18f, 0.36f, 0.05f, -0.55f);
        clay.Lump(0.005f, Material.Cream).Limb(0.1f, 1.25f, 0, 0.1f, 0.9f, 0, 0.02f);
        clay.Lump(0.03f, new(0xC8663E, 0.3f)).Ball(0.1f, 0.8f, 0, 0.14f);
    }
}
