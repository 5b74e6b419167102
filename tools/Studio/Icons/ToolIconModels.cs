namespace Wadi.Studio;

/// <summary>Builds icons of tools and devices, for example for time, sound, locks and awards.</summary>
internal static class ToolIconModels
{
    public static void BuildCogwheel(Sculpture clay)
    {
        using var _ = clay.At(0, 0.62f, 0, tip: 78);
        clay.Lump(0.03f, Material.Gold).Cone(0, 0, 0, 0.12f, 0.42f, 0.42f, 0.04f);
        for (int i = 0; i < 8; i++)
            using (clay.At(0, 0, 0, turn: i * 45))
                clay.Box(0, 0, 0.46f, 0.11f, 0.12f, 0.13f, 0.04f);
        clay.Cut(new(0xC8801A, 0.4f, 0.4f)).Cone(0, 0, 0, 0.4f, 0.18f, 0.18f, 0.01f);
    }

    public static void BuildClock(Sculpture clay)
    {
        using var _ = clay.At(0, 0.62f, 0, tip: 86);
        clay.Lump(0.02f, Material.Gold).Cone(0, 0, 0, 0.12f, 0.62f, 0.6f, 0.05f).Cut(new(0xFFF8E8, 0.3f)).Cone(0, 0.12f, 0, 0.06f, 0.46f, 0.46f);
        clay.Lump(0.01f, Material.Ink);
        for (int i = 0; i < 4; i++)
            using (clay.At(0, 0.07f, 0, turn: i * 90))
                clay.Ball(0, 0, 0.36f, 0.045f);
        clay.Lump(0.01f, Material.Ink).Limb(0, 0.1f, 0, 0, 0.1f, -0.32f, 0.045f);
        clay.Lump(0.01f, new(0xE8413F, 0.3f)).Limb(0, 0.12f, 0, 0.2f, 0.12f, 0.12f, 0.045f).Ball(0, 0.12f, 0, 0.07f);
    }

    public static void BuildHourglass(Sculpture clay)
    {
        using var _ = clay.At(0, 0.7f, 0, roll: -10);
        foreach (int end in new[] { -1, 1 })
        {
            clay.Lump(0.02f, Material.Gold).Cone(0, end * 0.66f, 0, 0.07f, 0.44f, 0.44f, 0.04f);
            clay.Lump(0.06f, new(0xBDEBFA, 1, Glow: 0.25f)).Egg(0, end * 0.3f, 0, 0.32f, 0.32f, 0.32f).Limb(0, end * 0.2f, 0, 0, 0, 0, 0.16f, 0.08f)
                .Paint(new(0xFFB83A, 0.3f, Glow: 0.2f)).Box(0, end > 0 ? 0.16f : -0.5f, 0, 1, 0.17f, 1);
            foreach (int side in new[] { -1, 1 }) clay.Lump(0.01f, new(0xC9752E, 0.3f)).Limb(side * 0.36f, end * 0.6f, 0, side * 0.36f, 0, 0, 0.05f);
        }
    }

    /// <summary>Builds a lantern with a play symbol, the icon of the replay channel.</summary>
    public static void BuildLantern(Sculpture clay)
    {
        clay.Lump(0.02f, Material.Gold).Cone(0, 0.07f, 0, 0.07f, 0.46f, 0.4f, 0.03f);
        clay.Lump(0.02f, new(0xFFDE7A, 0.5f, Glow: 0.75f)).Cone(0, 0.54f, 0, 0.38f, 0.36f, 0.42f, 0.05f);
        clay.Lump(0.01f, Material.Gold);
        for (int i = 0; i < 6; i++)
            using (clay.At(0, 0, 0, turn: i * 60))
                clay.Limb(0, 0.14f, 0.38f, 0, 0.92f, 0.44f, 0.045f);
        clay.Lump(0.03f, Material.Gold).Cone(0, 1.02f, 0, 0.06f, 0.5f, 0.46f, 0.03f).Cone(0, 1.2f, 0, 0.16f, 0.38f, 0.08f, 0.05f);
        using (clay.At(0, 1.46f, 0, tip: 90)) clay.Lump(0.01f, Material.Gold).Ring(0, 0, 0, 0.12f, 0.035f);
        clay.Lump(0.02f, new(0xC8324A, 0.3f)).Triangle(new(-0.13f, 0.34f, 0.46f), new(-0.13f, 0.74f, 0.48f), new(0.2f, 0.54f, 0.47f), 0.05f);
    }

    public static void BuildMagnifier(Sculpture clay)
    {
        using var _ = clay.At(-0.08f, 0.78f, 0, roll: 42);
        using (clay.At(0, 0, 0, tip: 90))
        {
            clay.Lump(0.02f, new(0xBDEBFA, 1.2f, Glow: 0.3f)).Cone(0, 0, 0, 0.04f, 0.4f, 0.4f);
            clay.Lump(0.02f, Material.Gold).Ring(0, 0, 0, 0.43f, 0.085f);
        }
        clay.Lump(0.02f, new(0x9C5A30, 0.4f)).Limb(0, -0.56f, 0, 0, -1.02f, 0, 0.09f, 0.12f);
        clay.Lump(0.01f, Material.White).Limb(-0.2f, 0.16f, 0.05f, -0.06f, 0.26f, 0.05f, 0.035f);
    }

    public static void BuildLock(Sculpture clay)
    {
        using (clay.At(0, 0.78f, 0, tip: 90)) clay.Lump(0.02f, Material.Steel).Ring(0, 0, 0, 0.28f, 0.085f);
        clay.Lump(0.03f, Material.Gold).Box(0, 0.4f, 0, 0.44f, 0.36f, 0.2f, 0.08f).Paint(Material.Ink).Ball(0, 0.46f, 0.22f, 0.1f)
            .Box(0, 0.3f, 0.2f, 0.045f, 0.13f, 0.1f);
    }

    /// <summary>Builds a drum, the icon for music.</summary>
    public static void BuildDrum(Sculpture clay)
    {
        using var _ = clay.At(0, 0.5f, 0, tip: 24, roll: -12);
        clay.Lump(0.03f, new(0xE8622E, 0.3f)).Cone(0, 0.16f, 0, 0.34f, 0.3f, 0.52f, 0.04f).Cone(0, -0.32f, 0, 0.2f, 0.4f, 0.26f, 0.04f)
            .Paint(Material.Tile).Cone(0, -0.3f, 0, 0.07f, 1, 1).Paint(Material.PaleGold).Cone(0, 0.12f, 0, 0.06f, 1, 1);
        clay.Lump(0.02f, Material.Cream).Cone(0, 0.5f, 0, 0.04f, 0.5f, 0.5f, 0.03f);
        clay.Lump(0.02f, Material.Gold).Ring(0, 0.47f, 0, 0.52f, 0.055f);
    }

    /// <summary>Builds a horn with sound waves, the icon for sound effects.</summary>
    public static void BuildSignalHorn(Sculpture clay)
    {
        using var _ = clay.At(-0.1f, 0.55f, 0, turn: -20);
        using (clay.At(0, 0, 0, roll: -90)) clay.Lump(0.03f, Material.Gold).Cone(0, -0.2f, 0, 0.4f, 0.1f, 0.2f, 0.03f)
            .Cone(0, 0.3f, 0, 0.16f, 0.2f, 0.46f, 0.03f).Cut(new(0xA8561E, 0.3f)).Cone(0, 0.42f, 0, 0.14f, 0.2f, 0.4f);
        clay.Lump(0.02f, new(0xC8324A, 0.3f)).Ball(-0.62f, 0, 0, 0.13f);
        clay.Lump(0.01f, Material.White).Limb(0.62f, 0.22f, 0, 0.84f, 0.34f, 0, 0.05f).Limb(0.66f, 0, 0, 0.94f, 0, 0, 0.05f)
            .Limb(0.62f, -0.22f, 0, 0.84f, -0.34f, 0, 0.05f);
    }

    /// <summary>Builds a globe, the icon for languages and countries.</summary>
    public static void BuildGlobe(Sculpture clay)
    {
        using (clay.At(0, 0.66f, 0, turn: 20, roll: -20))
        {
            clay.Lump(0.02f, new(0x3A9CE8, 0.6f)).Ball(0, 0, 0, 0.5f)
                .Paint(new(0x7CCB52, 0.3f)).Egg(0.06f, 0.16f, 0.46f, 0.26f, 0.2f, 0.2f).Egg(0.2f, -0.16f, 0.46f, 0.13f, 0.22f, 0.2f)
                    .Egg(-0.38f, -0.02f, 0.3f, 0.12f, 0.3f, 0.2f).Egg(0.46f, 0.1f, 0.2f, 0.2f, 0.16f, 0.2f);
            using (clay.At(0, 0, 0, tip: 90)) clay.Lump(0.01f, Material.Gold).Ring(0, 0, 0, 0.62f, 0.045f);
            clay.Lump(0.01f, Material.Gold).Ball(0, 0.62f, 0, 0.08f).Ball(0, -0.62f, 0, 0.08f);
        }
        clay.Lump(0.03f, new(0x9C5A30, 0.3f)).Cone(0, -0.1f, 0, 0.06f, 0.36f, 0.24f, 0.03f);
    }

    /// <summary>Builds a star on two ribbons, the icon for achievements.</summary>
    public static void BuildMedal(Sculpture clay)
    {
        using var _ = clay.At(0, 0.62f, 0, tip: 82);
        foreach (int side in new[] { -1, 1 }) clay.Lump(0.02f, new(side < 0 ? 0xC8324A : 0x2E7BF0, 0.2f))
            .Box(side * 0.22f, -0.06f, 0.52f, 0.15f, 0.03f, 0.34f);
        clay.Lump(0.04f, Material.Gold).Box(0, 0, 0, 0.4f, 0.1f, 0.4f, 0.06f);
        using (clay.At(0, 0, 0, turn: 45)) clay.Box(0, 0, 0, 0.4f, 0.1f, 0.4f, 0.06f);
        clay.Lump(0.02f, Material.PaleGold).Cone(0, 0.1f, 0, 0.05f, 0.26f, 0.24f, 0.03f);
        clay.Lump(0.01f, new(0x16B5B0, 1, Glow: 0.35f)).Egg(0, 0.16f, 0, 0.14f, 0.07f, 0.14f);
    }

    /// <summary>Builds a winners' podium with the golden pot on top, the icon for rankings.</summary>
    public static void BuildPodium(Sculpture clay)
    {
        ReadOnlySpan<int> colors = [0xB9C3D8, 0xFFC02E, 0xD98A52];
        ReadOnlySpan<float> heights = [0.3f, 0.46f, 0.22f];
        for (int i = 0; i < 3; i++)
        {
            clay.Lump(0.02f, new(colors[i], 0.4f, 0.3f)).Box((i - 1) * 0.48f, heights[i], 0, 0.235f, heights[i], 0.26f, 0.04f);
            clay.Lump(0.01f, Material.Cream).Ball((i - 1) * 0.48f, heights[i] * 1.3f, 0.26f, 0.08f);
        }
        using (clay.At(0, 0.92f, 0, scale: 0.52f)) RewardIconModels.BuildCoffeePot(clay);
    }

    public static void BuildGift(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, turn: 28);
        clay.Lump(0.03f, new(0x8A5AE0, 0.3f)).Box(0, 0.36f, 0, 0.46f, 0.36f, 0.46f, 0.05f);
        clay.Lump(0.03f, new(0x9E74F0, 0.3f)).Box(0, 0.78f, 0, 0.52f, 0.1f, 0.52f, 0.05f);
        clay.Lump(0.02f, Material.PaleGold).Box(0, 0.46f, 0, 0.1f, 0.45f, 0.54f).Box(0, 0.46f, 0, 0.54f, 0.45f, 0.1f);
        foreach (int side in new[] { -1, 1 })
            using (clay.At(side * 0.2f, 1.02f, 0, tip: 90, turn: 0, roll: side * 30))
                clay.Lump(0.02f, Material.Gold).Ring(0, 0, 0, 0.15f, 0.07f);
        clay.Lump(0.02f, Material.PaleGold).Ball(0, 0.94f, 0, 0.11f);
    }

    /// <summary>Builds a boot with a wing, the icon for speed.</summary>
    public static void BuildBoot(Sculpture clay)
    {
        using var _ = clay.At(-0.12f, 0, 0, turn: 90);
        clay.Lump(0.1f, new(0xC9622E, 0.4f)).Limb(0, 0.24f, -0.2f, 0, 0.8f, -0.26f, 0.24f, 0.25f).Egg(0, 0.18f, 0.2f, 0.24f, 0.19f, 0.42f)
            .Limb(0, 0.2f, 0.5f, 0, 0.36f, 0.7f, 0.13f, 0.06f)
            .Cut(new(0x5A2A20)).Cone(0, 1.02f, -0.27f, 0.14f, 0.17f, 0.17f);
        clay.Lump(0.03f, new(0x6B3F20, 0.3f)).Box(0, 0.03f, 0.08f, 0.2f, 0.05f, 0.48f, 0.04f);
        clay.Lump(0.02f, Material.Gold).Ring(0, 0.92f, -0.27f, 0.24f, 0.07f).Ball(0, 0.42f, 0.74f, 0.08f);
        for (int i = 0; i < 4; i++)
            clay.Lump(0.015f, i % 2 == 0 ? Material.White : new(0xDDEBFF, 0.3f))
                .Limb(0.24f, 0.42f + i * 0.08f, -0.2f, 0.34f, 0.4f + i * 0.24f, -0.82f + i * 0.05f, 0.12f, 0.04f);
    }
}
