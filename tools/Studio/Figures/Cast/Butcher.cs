namespace Wadi.Studio;

/// <summary>The butcher of the souk: a belly behind a leather apron, and a cleaver as large as his head.</summary>
internal sealed class Butcher : Person
{
    private static readonly Clay Apron = new(0xB4683A, 0.25f), Shirt = new(0xFFF1D8, 0.15f), Hair = new(0x2E1B16, 0.15f), Team = new(Clay.Team, 0.2f);

    private static readonly Pose
        Stance = new Pose().With(right: new(-0.62f, 0.3f, 0.24f), rightTool: new(62, -8, 0), left: new(0.58f, 0.12f, 0.22f), twist: 4),
        Drawn = Stance.With(right: new(-0.5f, 1.05f, -0.12f), rightTool: new(140, 0, 0), left: new(0.5f, 0.4f, 0.46f), twist: -34, lean: -14,
            hips: new(0, 0.03f, -0.1f), leftFoot: new(0, 0.12f, 0.2f), rightFoot: new(0, 0, -0.12f), brows: 1, mouth: 0.4f, nod: -6),
        Struck = Stance.With(right: new(-0.16f, 0.14f, 0.72f), rightTool: new(-22, 10, 0), left: new(0.62f, 0.3f, -0.22f), twist: 32, lean: 26,
            hips: new(0, -0.09f, 0.14f), leftFoot: new(0.04f, 0, 0.24f), rightFoot: new(0, 0, -0.2f), brows: 1, mouth: 1, flow: 20);

    public Butcher()
    {
        (Shoulders, FeetApart, Limbs, Legs) = (0.44f, 0.2f, 0.125f, 0.42f);
        (Sleeves, Trousers) = (Shirt, new(0x5C4436));
    }

    public override IReadOnlyList<Move> Moves =>
    [
        new("w", 8, 11, time => Motion.Walk(Stance, time)),
        new("a", 8, 10, time => Motion.Through(time, (0, Stance), (0.3f, Drawn), (0.4f, Drawn), (0.57f, Struck), (0.7f, Struck), (1, Stance))) { Loops = false },
        new("i", 6, 7, time => Motion.Breathe(Stance, time)),
    ];

    protected override void Body(Sculpture clay, Pose pose)
    {
        clay.Lump(0.1f, Shirt).Egg(0, 0.12f, 0.03f, 0.42f, 0.3f, 0.38f).Egg(0, 0.4f, 0, 0.4f, 0.27f, 0.31f)
            .Paint(Team).Box(0, 0.5f, 0, 1, 0.035f, 1, 0.01f).Box(0, 0.34f, 0, 1, 0.035f, 1, 0.01f);
        clay.Lump(0.05f, Apron).Egg(0, 0.1f, 0.12f, 0.36f, 0.32f, 0.34f).Box(0, -0.12f, 0.36f, 0.3f, 0.2f, 0.05f, 0.04f, 0.1f)
            .Cut(Apron).Box(0, 0, -0.36f, 1, 1, 0.4f, 0.01f);
        clay.Lump(0.02f, new(0x6E3A22, 0.3f)).Ring(0, 0.1f, 0.02f, 0.43f, 0.04f, 0.92f);
    }

    protected override void Head(Sculpture clay, Pose pose)
    {
        Face.Skull(clay, Skin, 0.09f);
        Face.Eyes(clay, pose, Hair, 12);
        Face.Moustache(clay, Hair);
        if (pose.Mouth > 0.2f) Face.Mouth(clay, pose, -0.29f, 0.32f);
        // A scarf tied over the hair, its ends flying behind.
        clay.Lump(0.05f, Team).Egg(0, 0.14f, -0.03f, 0.45f, 0.32f, 0.43f).Cut(Team).Box(0, -0.2f, 0.1f, 1, 0.3f, 1, 0.01f);
        using var _ = clay.At(0.1f, 0.1f, -0.42f, tip: 30 + pose.Flow);
        clay.Lump(0.02f, Team).Ball(0, 0, 0, 0.09f).Leaf(new(0, 0, 0), new(-0.2f, -0.3f, -0.04f), new(0.02f, -0.36f, -0.02f), 0.03f)
            .Leaf(new(0, 0, 0), new(0.1f, -0.34f, 0), new(0.26f, -0.26f, -0.04f), 0.03f);
    }

    protected override void Tool(Sculpture clay, int side, Pose pose)
    {
        if (side > 0) return;
        clay.Lump(0.01f, Clay.DarkWood).Limb(0, 0, -0.14f, 0, 0, 0.2f, 0.055f);
        clay.Lump(0.01f, new(0xE6EEF8, 0.7f, 0.45f)).Box(0, -0.1f, 0.5f, 0.03f, 0.23f, 0.31f, 0.025f).Cut(Clay.Ink).Ball(0, 0.05f, 0.72f, 0.04f);
        clay.Lump(0.01f, Clay.Steel).Box(0, 0.12f, 0.5f, 0.045f, 0.03f, 0.31f, 0.02f);
    }
}
