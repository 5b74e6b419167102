namespace Wadi.Studio;

/// <summary>Builds walls and towers of old forts as decoration.</summary>
internal static class FortModels
{
    public static Action<Sculpture> MakeWall(int wallColor, int wallTopColor, float length = 1.6f) => clay =>
    {
        clay.Lump(0.03f, new(wallColor, 0.08f, Pattern: Pattern.Stones)).Box(0, 0.46f, 0, length, 0.46f, 0.26f, 0.04f);
        clay.Lump(0.02f, new(wallTopColor, 0.08f)).Box(0, 0.94f, 0, length + 0.04f, 0.06f, 0.3f);
        int count = (int)(length / 0.2f);
        for (int i = 0; i < count; i++)
            clay.Lump(0.01f, new(wallTopColor, 0.08f)).Box((i - (count - 1) / 2f) * 2 * length / count, 1.08f, 0.18f, 0.11f, 0.11f, 0.09f, 0.03f);
        for (int i = -1; i <= 1; i++) clay.Lump(0.01f, BuildingPartModels.Dark).Box(i * length * 0.6f, 0.54f, 0.26f, 0.03f, 0.12f, 0.02f, 0.01f);
    };

    /// <summary>Builds a broad round tower with a flag.</summary>
    public static Action<Sculpture> MakeTower(int wallColor, int wallTopColor, int flagColor) => clay =>
    {
        clay.Lump(0.04f, new(wallColor, 0.08f, Pattern: Pattern.Stones)).Cone(0, 0.7f, 0, 0.7f, 0.74f, 0.6f, 0.04f);
        clay.Lump(0.03f, new(wallTopColor, 0.08f)).Cone(0, 1.42f, 0, 0.08f, 0.64f, 0.72f, 0.03f).Cut(new(wallColor, 0.05f))
            .Cone(0, 1.56f, 0, 0.1f, 0.56f, 0.56f);
        for (int i = 0; i < 10; i++)
            using (clay.At(0, 1.56f, 0, turn: i * 36)) clay.Lump(0.01f, new(wallTopColor, 0.08f)).Box(0, 0, 0.64f, 0.12f, 0.1f, 0.06f, 0.03f);
        foreach (int side in new[] { -1, 1 })
            using (clay.At(0, 0, 0, turn: side * 32)) clay.Lump(0.01f, BuildingPartModels.Dark).Box(0, 0.92f, 0.64f, 0.035f, 0.13f, 0.03f, 0.01f);
        clay.Lump(0.01f, Material.DarkWood).Limb(0, 1.4f, 0, 0, 2.3f, 0, 0.04f);
        clay.Lump(0.02f, new(flagColor, 0.2f)).Triangle(new(0.03f, 2.26f, 0), new(0.03f, 1.86f, 0), new(0.62f, 2.02f, 0.08f), 0.03f);
    };

    /// <summary>Builds a gate between two low towers.</summary>
    public static Action<Sculpture> MakeGate(int wallColor, int wallTopColor) => clay =>
    {
        clay.Lump(0.03f, new(wallColor, 0.08f, Pattern: Pattern.Stones)).Box(0, 0.6f, 0, 0.8f, 0.6f, 0.3f, 0.04f);
        BuildingPartModels.BuildArchedOpening(clay, 0, 0.36f, 0.3f, 0.3f, 0.34f, BuildingPartModels.Door);
        foreach (int side in new[] { -1, 1 })
        {
            clay.Lump(0.03f, new(wallColor, 0.08f, Pattern: Pattern.Stones)).Box(side * 0.94f, 0.74f, 0.06f, 0.32f, 0.74f, 0.4f, 0.05f, -0.08f);
            clay.Lump(0.02f, new(wallTopColor, 0.08f)).Box(side * 0.94f, 1.5f, 0.06f, 0.36f, 0.07f, 0.44f);
            for (int i = -1; i <= 1; i++) clay.Box(side * 0.94f + i * 0.24f, 1.64f, 0.4f, 0.09f, 0.1f, 0.08f, 0.03f);
        }
        for (int i = -2; i <= 2; i++) clay.Lump(0.01f, new(wallTopColor, 0.08f)).Box(i * 0.26f, 1.28f, 0.2f, 0.1f, 0.1f, 0.08f, 0.03f);
    };
}
