namespace Wadi.Studio;

/// <summary>Builds icons of places in the market town.</summary>
internal static class MarketPlaceIconModels
{
    private static readonly Material TeamColor = new(Material.TeamColor, 0.15f);

    /// <summary>Builds a market stall with a striped awning, the icon for the shop.</summary>
    public static void BuildMarketStall(Sculpture clay)
    {
        BuildEmptyMarketStall(clay);
        BuildSpiceBowls(clay);
    }

    public static void BuildEmptyMarketStall(Sculpture clay)
    {
        clay.Lump(0.02f, new(0x9A6A3E, 0.2f, Pattern: Pattern.Planks)).Box(0, 0.32f, 0.1f, 0.78f, 0.32f, 0.34f, 0.04f);
        clay.Lump(0.02f, new(0xC08A52, 0.2f)).Box(0, 0.68f, 0.1f, 0.86f, 0.05f, 0.42f);
        foreach (int side in new[] { -1, 1 })
            clay.Lump(0.01f, 0x7A4424).Limb(side * 0.76f, 0, -0.3f, side * 0.76f, 1.66f, -0.3f, 0.05f)
                .Limb(side * 0.76f, 0.6f, 0.42f, side * 0.76f, 1.4f, 0.42f, 0.045f);
        using (clay.At(0, 1.56f, 0.06f, tip: 20))
            for (int i = -3; i <= 3; i++)
                clay.Lump(0.02f, i % 2 == 0 ? Material.Cream : TeamColor).Box(i * 0.26f, 0, 0, 0.135f, 0.045f, 0.58f)
                    .Egg(i * 0.26f, -0.06f, 0.56f, 0.13f, 0.13f, 0.05f);
    }

    public static void BuildSpiceBowls(Sculpture clay)
    {
        ReadOnlySpan<int> spices = [0xFFB52E, 0xE8452E, 0x8A4FC0];
        for (int i = 0; i < 3; i++)
        {
            clay.Lump(0.03f, new(0xA9683A, 0.2f)).Cone((i - 1) * 0.5f, 0.78f, 0.14f, 0.07f, 0.17f, 0.2f);
            clay.Lump(0.03f, new(spices[i], 0.2f)).Cone((i - 1) * 0.5f, 0.95f, 0.14f, 0.12f, 0.18f, 0.02f);
        }
    }

    /// <summary>Builds a round striped tent, the icon for clans.</summary>
    public static void BuildTent(Sculpture clay)
    {
        clay.Lump(0.03f, new(0xE3BE82, 0.1f)).Cone(0, 0.04f, 0, 0.05f, 1.06f, 1.02f, 0.03f);
        clay.Lump(0.08f, Material.Cream).Cone(0, 0.4f, 0, 0.38f, 0.86f, 0.8f, 0.06f).Paint(TeamColor);
        for (int i = 0; i < 4; i++) using (clay.At(0, 0.4f, 0, turn: i * 45 + 22.5f)) clay.Box(0, 0, 0, 0.14f, 0.6f, 2, 0.01f);
        clay.Lump(0.06f, TeamColor).Cone(0, 1.12f, 0, 0.4f, 0.98f, 0.07f, 0.07f).Paint(Material.Cream);
        for (int i = 0; i < 4; i++) using (clay.At(0, 1.1f, 0, turn: i * 45)) clay.Box(0, 0, 0, 0.1f, 0.6f, 2, 0.01f);
        clay.Lump(0.02f, Material.Gold).Ring(0, 0.76f, 0, 0.96f, 0.05f);
        for (int i = 0; i < 16; i++) using (clay.At(0, 0.68f, 0, turn: i * 22.5f)) clay.Ball(0, 0, 0.97f, 0.055f);
        clay.Lump(0.02f, 0x5A2030).Triangle(new(-0.3f, 0.05f, 0.88f), new(0.3f, 0.05f, 0.88f), new(0, 0.66f, 0.82f), 0.05f);
        clay.Lump(0.02f, Material.Rug).Box(0, 0.09f, 1.06f, 0.26f, 0.03f, 0.26f).Paint(Material.Gold).Box(0, 0.1f, 1.06f, 0.16f, 0.1f, 0.16f);
        using (clay.At(0, 1.45f, 0)) BuildPennant(clay);
    }

    private static void BuildPennant(Sculpture clay)
    {
        clay.Lump(0.01f, Material.DarkWood).Limb(0, 0, 0, 0, 0.62f, 0, 0.028f);
        clay.Lump(0.01f, Material.Gold).Ball(0, 0.65f, 0, 0.05f);
        clay.Lump(0.02f, TeamColor).Triangle(new(0.02f, 0.6f, 0), new(0.02f, 0.24f, 0), new(0.3f, 0.43f, 0.07f), 0.028f)
            .Triangle(new(0.02f, 0.6f, 0), new(0.3f, 0.43f, 0.07f), new(0.52f, 0.5f, 0), 0.028f);
    }

    /// <summary>Builds a watchtower with a dome.</summary>
    public static void BuildTower(Sculpture clay)
    {
        clay.Lump(0.03f, new(0xC9995E, 0.1f)).Box(0, 0.1f, 0, 0.8f, 0.11f, 0.8f, 0.06f);
        clay.Lump(0.04f, new(0xF0CF94, 0.1f, Pattern: Pattern.Stones)).Box(0, 0.8f, 0, 0.6f, 0.72f, 0.6f, 0.06f, -0.08f);
        clay.Lump(0.03f, Material.Plaster).Box(0, 1.52f, 0, 0.74f, 0.11f, 0.74f, 0.05f);
        for (int side = 0; side < 4; side++)
            using (clay.At(0, 1.7f, 0, turn: side * 90))
                for (int i = -1; i <= 1; i++) clay.Lump(0.01f, Material.Plaster).Box(i * 0.44f, 0, 0.64f, 0.15f, 0.12f, 0.08f, 0.04f);
        clay.Lump(0.1f, new(Material.TeamColor, 0.45f)).Egg(0, 2.02f, 0, 0.52f, 0.46f, 0.52f).Limb(0, 2.3f, 0, 0, 2.62f, 0, 0.14f, 0.02f);
        clay.Lump(0.02f, Material.Gold).Ring(0, 1.86f, 0, 0.52f, 0.06f).Ball(0, 2.64f, 0, 0.08f);
        clay.Lump(0.02f, new(0x6B3A22, 0.1f)).Box(0, 0.42f, 0.63f, 0.17f, 0.26f, 0.05f).Ball(0, 0.68f, 0.6f, 0.165f);
    }
}
