namespace Wadi.Studio;

/// <summary>A hermit from the mountains, under a felt hood as tall as his home. He throws a single boulder, and it visits everybody.</summary>
internal sealed class Orvek : Person
{
    private static readonly Clay Fleece = new(0xCDB49A, 0.1f), Team = new(Clay.Team, 0.2f), Beard = new(0xB8481E, 0.25f), Stone = new(0xA9A0B8, 0.2f),
        Felt = new(0x8A6A78, 0.1f);

    private static readonly Pose
        Stance = new Pose().With(right: new(-0.32f, 0.2f, 0.6f), left: new(0.32f, 0.2f, 0.6f), lean: -6),
        Drawn = Stance.With(right: new(-0.4f, 1.1f, 0.02f), left: new(0.4f, 1.1f, 0.02f), lean: -18, hips: new(0, 0.05f, 0),
            leftFoot: new(0, 0.16f, 0.16f), mouth: 0.6f, brows: 0.8f),
        Struck = Stance.With(right: new(-0.24f, 0, 0.74f), left: new(0.24f, 0, 0.74f), lean: 38, hips: new(0, -0.14f, 0.08f), leftFoot: new(0, 0, 0.24f),
            rightFoot: new(0, 0, -0.2f),
            special: 1, mouth: 1.2f, brows: 1, flow: 20);

    public Orvek()
    {
        Scale = 50;
        (Shoulders, FeetApart, Limbs, Legs, Trunk, Arms, HeadSize) = (0.48f, 0.25f, 0.16f, 0.36f, 0.6f, 0.72f, 0.8f);
        (Skin, Trousers, Boots) = (new(0xE0A078), new(0x7A5A4A, 0.15f), new(0x7A5A4A, 0.15f));
        (Sleeves, Gloves) = (Skin, Skin);
    }

    public override IReadOnlyList<Move> Moves =>
        [Walk(Stance, 0.16f, 0.14f, 0.05f, 0), Attack(Stance, Drawn, Struck), Idle(Stance)];

    protected override void Body(Sculpture clay, Pose pose)
    {
        clay.Lump(0.1f, Skin).Egg(0, 0.14f, 0, 0.42f, 0.28f, 0.34f).Egg(0, 0.42f, 0, 0.46f, 0.28f, 0.32f).Paint(Trousers)
            .Box(0, -0.08f, 0, 1, 0.14f, 1, 0.01f);
        clay.Lump(0.03f, Team).Cone(0, 0.08f, 0, 0.08f, 0.43f, 0.42f, 0.05f, 0.86f);
        // A fleece over the shoulders, curl by curl.
        clay.Lump(0.07f, Fleece);
        for (int row = 0; row < 2; row++)
            for (int i = 0; i < 11; i++)
            {
                float angle = float.DegreesToRadians(i * 32.7f + row * 16);
                clay.Ball(MathF.Sin(angle) * (0.46f + 0.05f * row), 0.62f - 0.15f * row, MathF.Cos(angle) * (0.3f + 0.05f * row) - 0.03f, 0.16f);
            }
    }

    protected override void Head(Sculpture clay, Pose pose)
    {
        Face.Skull(clay, Skin, 0.12f, ears: false);
        Face.Eyes(clay, pose, Beard, 12, size: 0.9f, thick: 0.055f);
        clay.Lump(0.07f, Beard).Egg(0, -0.26f, 0.18f, 0.4f, 0.22f, 0.26f);
        foreach (int side in new[] { -1, 1 })
        {
            clay.Lump(0.05f, Beard).Limb(side * 0.16f, -0.36f, 0.32f, side * 0.26f, -0.78f, 0.42f, 0.14f, 0.09f);
            clay.Lump(0.02f, Team).Ball(side * 0.265f, -0.8f, 0.42f, 0.11f);
        }
        if (pose.Mouth > 0.2f) Face.Mouth(clay, pose, -0.24f, 0.42f, 1.1f);
        clay.Lump(0.07f, Felt).Egg(0, 0.08f, -0.04f, 0.48f, 0.42f, 0.46f).Limb(0, 0.3f, -0.06f, 0, 0.72f, -0.16f, 0.36f, 0.2f)
            .Limb(0, 0.72f, -0.16f, 0.1f, 0.76f, -0.6f, 0.2f, 0.06f)
            .Paint(Team).Box(0, 0.42f, 0, 1, 0.07f, 1, 0.01f).Cut(Felt).Egg(0, -0.1f, 0.46f, 0.37f, 0.36f, 0.38f);
        clay.Lump(0.06f, Fleece);
        for (int i = 0; i < 9; i++)
        {
            float angle = float.DegreesToRadians(-112 + i * 28);
            clay.Ball(MathF.Sin(angle) * 0.4f, -0.04f + MathF.Cos(angle) * 0.36f, 0.26f, 0.085f);
        }
    }

    /// <summary>The boulder lies between both hands.</summary>
    protected override void Tool(Sculpture clay, int side, Pose pose)
    {
        if (side < 0 && pose.Special < 0.5f) using (clay.At(0.34f, 0.12f, 0.14f)) Boulder(clay, 0.46f);
    }

    public static void Boulder(Sculpture clay, float radius, float roll = 0)
    {
        using var _ = clay.At(0, 0, 0, tip: roll, scale: radius / 0.4f);
        clay.Lump(0.03f, Stone).Ball(0, 0, 0, 0.38f).Egg(0.12f, 0.14f, 0.08f, 0.3f, 0.28f, 0.3f).Egg(-0.14f, -0.06f, 0.1f, 0.29f, 0.3f, 0.28f)
            .Egg(0, -0.08f, -0.14f, 0.33f, 0.3f, 0.27f)
            .Paint(new(0x857A98, 0.1f)).Ball(0.24f, 0.3f, 0.16f, 0.11f).Ball(-0.3f, 0.1f, 0.26f, 0.09f).Ball(0.06f, -0.24f, 0.34f, 0.1f)
                .Ball(-0.1f, 0.36f, -0.16f, 0.1f)
            .Ball(0.3f, -0.12f, -0.26f, 0.1f);
    }
}
