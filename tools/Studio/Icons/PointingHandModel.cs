namespace Wadi.Studio;

/// <summary>Builds the hand that shows new players where to tap.</summary>
internal static class PointingHandModel
{
    private static readonly Material Skin = new(0xE0A070, 0.3f);

    public static void BuildPointingHand(Sculpture clay)
    {
        using var _ = clay.At(0, 0, 0, roll: 18);
        clay.Lump(0.05f, Skin).Box(0, 0, 0, 0.3f, 0.28f, 0.14f, 0.13f).Limb(-0.2f, 0.2f, 0, -0.22f, 0.86f, 0, 0.105f, 0.095f)
            .Limb(-0.28f, -0.06f, 0.08f, -0.5f, 0.2f, 0.14f, 0.11f, 0.09f);
        // The other fingers are bent. Each one is a lump of its own, so that a line separates it from the next.
        for (int i = 0; i < 3; i++)
            clay.Lump(0.03f, Skin).Limb(0.01f + i * 0.16f, 0.28f - i * 0.05f, 0.02f, 0.01f + i * 0.16f, 0.1f - i * 0.03f, 0.2f, 0.1f, 0.09f);
        clay.Lump(0.01f, new(0xFFE2CC, 0.6f)).Egg(-0.22f, 0.88f, 0.075f, 0.05f, 0.065f, 0.03f);
        clay.Lump(0.04f, new(0xE8413F, 0.2f)).Cone(0, -0.42f, 0, 0.14f, 0.36f, 0.3f, 0.05f, 0.6f);
        clay.Lump(0.02f, Material.Gold).Ring(0, -0.3f, 0, 0.29f, 0.045f, 0.62f);
    }
}
