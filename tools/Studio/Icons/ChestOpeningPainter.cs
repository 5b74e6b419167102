namespace Wadi.Studio;

/// <summary>Pictures for the opening of chests: the rug under the chest, and the large shell that opens behind a legendary card.</summary>
internal static class ChestOpeningPainter
{
    private const int PixelsPerUnit = 2;

    /// <summary>Factor by which the rug's picture shows a larger area than a chest's picture. Both use the same camera position.</summary>
    public const float RugScale = 2;

    public static AtlasDefinition Atlas { get; } = new("reveal", PixelsPerUnit,
    [
        new("Reveal_Rug", () => MakeRugPicture("Reveal_Rug", 320)),
        new("Reveal_Shell", () => MakeShellPicture("Reveal_Shell", 320)),
        new("Reveal_ShellFoot", () => MakeShellFrontPicture("Reveal_ShellFoot", 240)),
        ModelIconPainter.MakeIcon("Reveal_Tassel", 24, 0, clay =>
        {
            clay.Lump(0.03f, new(0xFFE2A0, 0.15f)).Limb(0, 0.5f, 0, 0, -0.45f, 0, 0.1f, 0.2f);
            clay.Lump(0.02f, new(0xE4473F, 0.2f)).Ring(0, 0.2f, 0, 0.13f, 0.06f);
        }),
    ])
    {
        UsesPalette = true,
    };

    private static Picture MakeRugPicture(string name, int size)
    {
        var clay = new Sculpture();
        using (clay.At(0, 0, 0.1f, turn: 24)) PaintRug(clay);
        var view = new Camera(27, new(0, 0.8f, 0), 2.54f * RugScale);
        return new(name, SurfaceRenderer.Render(TracedSurface.Trace(clay, view, size * PixelsPerUnit, size * PixelsPerUnit, 4), TeamColors.Red, 2.6f));
    }

    /// <summary>Paints the rug with woven bands and rows of diamonds, and adds tassels at both ends.</summary>
    private static void PaintRug(Sculpture clay)
    {
        const float x = 1.6f, z = 1.12f;
        void PaintField(float edge, int color) => clay.Paint(new(color, 0.1f)).Box(0, 0, 0, x - edge, 0.4f, z - edge, 0.01f);
        clay.Lump(0.01f, new(0xFFE2A0, 0.1f));
        for (int i = -7; i <= 7; i++)
            foreach (int side in new[] { -1, 1 })
                clay.Limb(side * (x - 0.04f), 0.03f, i * z / 7.6f, side * (x + 0.17f), 0.02f, i * z / 7.6f, 0.03f, 0.045f);
        clay.Lump(0.01f, new(0xA81E46, 0.1f)).Box(0, 0.03f, 0, x, 0.035f, z, 0.03f);
        PaintField(0.07f, 0xFFC845);
        PaintField(0.11f, 0x1B7F86);
        for (int i = -6; i <= 6; i++)
            foreach (int side in new[] { -1, 1 })
            {
                PaintDiamondOnRug(clay, i * (x - 0.22f) / 6, side * (z - 0.21f), 0.075f, 0xFFE9B8);
                if (Math.Abs(i) <= 4) PaintDiamondOnRug(clay, side * (x - 0.21f), i * (z - 0.21f) / 4, 0.075f, 0xFFE9B8);
            }
        PaintField(0.31f, 0xFFC845);
        PaintField(0.35f, 0xC8324A);
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < 3; i++)
                PaintDiamondOnRug(clay, side * (0.5f + 0.34f * i), 0, 0.2f - 0.04f * i, i % 2 == 0 ? 0xFFC845 : 0xFFF1D6);
    }

    private static void PaintDiamondOnRug(Sculpture clay, float x, float z, float size, int color)
    {
        using (clay.At(x, 0, z, turn: 45)) clay.Paint(new(color, 0.1f)).Box(0, 0, 0, size * 0.71f, 0.4f, size * 0.71f, 0.005f);
    }

    private static Picture MakeShellPicture(string name, int size)
    {
        var clay = new Sculpture();
        clay.Lump(0.05f, new(0xF2709E, 0.8f));
        const int ribCount = 6;
        for (int i = -ribCount; i <= ribCount; i++)
            using (clay.At(0, 0, 0, roll: i * 13.6f))
                clay.Limb(0, 0.05f, 0, 0, 1.22f - 0.0105f * i * i, 0.12f, 0.05f, 0.142f - 0.0008f * i * i);
        // The inside of the shell has many bands with slightly different colours.
        const int bandCount = 30;
        for (int i = 0; i < bandCount; i++)
        {
            float reach = 1 - 0.78f * i / bandCount;
            clay.Paint(new(GetShellColor((i + 0.5f) / bandCount), 0.85f, Glow: 0.1f)).Egg(0, 0, 0, 1.02f * reach, 1.26f * reach, 1);
        }
        clay.Lump(0.03f, new(0xFFC845, 0.7f, 0.6f)).Egg(0, 0, 0.06f, 0.26f, 0.1f, 0.12f).Ball(0, 0.02f, 0.16f, 0.11f);
        return new(name, SculptureRenderer.Render(clay, size * PixelsPerUnit, 4, TeamColors.Red, 3, 4));
    }

    /// <summary>
    /// Draws the lower half of the shell. The game draws it in front of the card, so that the card seems to stand in the shell.
    /// </summary>
    private static Picture MakeShellFrontPicture(string name, int size)
    {
        var clay = new Sculpture();
        clay.Lump(0.06f, new(0xF2709E, 0.8f));
        for (int i = -5; i <= 5; i++)
        {
            float angle = float.DegreesToRadians(i * 15.5f);
            clay.Limb(0, 0.02f, 0, MathF.Sin(angle), 0.08f + 0.3f * MathF.Cos(angle), 0.4f * MathF.Cos(angle), 0.06f, 0.135f);
        }
        const int bandCount = 18;
        for (int i = 0; i < bandCount; i++)
        {
            float reach = 1 - 0.85f * i / bandCount;
            clay.Paint(new(GetShellColor(0.62f * (i + 0.5f) / bandCount), 0.85f, Glow: 0.12f + 0.3f * i / bandCount)).Egg(0, -0.02f, 0,
                1.06f * reach, 0.43f * reach, 2);
        }
        clay.Lump(0.03f, new(0xFFC845, 0.7f, 0.6f)).Egg(0, 0, 0.1f, 0.2f, 0.075f, 0.1f).Ball(0, 0.01f, 0.2f, 0.085f);
        return new(name, SculptureRenderer.Render(clay, size * PixelsPerUnit, 6, TeamColors.Red, 3, 4));
    }

    /// <summary>Returns the colour of the shell, from 0 at its rim to 1 at its hinge.</summary>
    private static int GetShellColor(float position)
    {
        ReadOnlySpan<int> colors = [0xF07CA8, 0xDE94E0, 0xA898F4, 0x84B8F6, 0x78DCE4, 0x9CEACB, 0xD8EEB8, 0xFBE9B0, 0xFFF3D6];
        float index = position * (colors.Length - 1);
        int from = colors[(int)index], to = colors[Math.Min((int)index + 1, colors.Length - 1)], color = 0;
        for (int shift = 0; shift < 24; shift += 8)
            color |= (int)float.Lerp(from >> shift & 255, to >> shift & 255, index - (int)index) << shift;
        return color;
    }
}
