using Wadi.Engine;

namespace Wadi.Client;

/// <summary>
/// What effects are put together from. Sizes and distances are in the units of whoever shows them, colours are written
/// as 0xRRGGBB, and each part can be put elsewhere: <c>Smoke(6, 14) with { At = new(0, 8) }</c>.
/// </summary>
internal static partial class Bursts
{
    private const float Moment = 0.02f;

    private static readonly string[]
        Clouds0 = Leaves("VxPuff0_", 9), Clouds1 = Leaves("VxPuff1_", 9), Blasts = Leaves("VxBlast_", 11), Flames = Leaves("VxFlame_", 7), Waves = Leaves("VxWave_", 7);

    private static readonly Curve Swelling = Curve.Smooth((0, 0.4f), (0.25f, 1), (1, 1.1f)), Shrinking = Curve.Smooth((0, 1), (0.6f, 0.8f), (1, 0)),
        Popping = Curve.Smooth((0, 0.3f), (0.3f, 1), (1, 0));

    /// <summary>Light that goes off for a moment.</summary>
    public static Spray Flash(float size, uint color = 0xFFD890, float life = 0.1f) => new(new()
    {
        Sprites = ["VxGlow"], IsLight = true, Bursts = [(0, 1)], Duration = Moment, Life = life, Size = size * 2,
        SizeOverLife = Curve.Smooth((0, 0.7f), (0.3f, 1), (1, 0.6f)), ColorOverLife = Fading(color, 0.3f),
    });

    /// <summary>The jagged star of a blow that went home, with a white heart.</summary>
    public static Spray Hit(float size, uint color = 0xFFD23C, float life = 0.2f) => new(new()
    {
        Sprites = ["VxHit"], Bursts = [(0, 1)], Duration = Moment, Life = life, Size = size, Angle = (-180, 180), Spin = 60, SizeOverLife = Popping,
        ColorOverLife = Rgba.Hex(color),
    });

    /// <summary>A ball of fire that turns to smoke.</summary>
    public static Spray Blast(float size, float life = 0.55f, float delay = 0) => new(new()
    {
        Sprites = Blasts, SpriteUse = SpriteUse.OverLife, Bursts = [(0, 1)], Duration = Moment, Delay = delay, Life = life, Size = size * 1.15f, Angle = (-25, 25),
        SizeOverLife = Curve.Smooth((0, 0.55f), (0.3f, 1), (1, 1.08f)),
    });

    /// <summary>Puffs that drift apart and break up.</summary>
    /// <param name="reach">How far they get.</param>
    public static Spray Smoke(int count, float size, float reach, uint color = 0xFFF3D6, float life = 0.7f, float rise = 0, float delay = 0) => new(new()
    {
        Sprites = Clouds0, SpriteUse = SpriteUse.OverLife, Bursts = [(0, count)], Duration = Moment, Delay = delay, Life = (life * 0.7f, life),
        Area = StartArea.Circle(reach * 0.4f, 0.5f), FliesOutward = true, Speed = (reach * 1.2f, reach * 3), Drag = 4, Gravity = new(0, rise * 4),
        Size = (size * 0.7f, size), SizeOverLife = Swelling, Angle = (-40, 40), Spin = (-50, 50), ColorOverLife = Rgba.Hex(color),
    });

    /// <summary>A ring of puffs that rolls outwards over the ground.</summary>
    public static Spray Dust(int count, float size, float reach, uint color = 0xFFF3D6, float life = 0.6f, float delay = 0) => new(new()
    {
        Sprites = Clouds1, SpriteUse = SpriteUse.OverLife, Bursts = [(0, count)], Duration = Moment, Delay = delay, Life = (life * 0.75f, life),
        Area = new(new(reach, reach * Spray.GroundTilt), true, 0.85f), FliesOutward = true, Speed = (reach * 1.6f, reach * 2.2f), Drag = 4.5f, Gravity = new(0, size * 1.2f),
        Size = (size * 0.7f, size), SizeOverLife = Swelling, Angle = (-40, 40), Spin = (-50, 50), ColorOverLife = Rgba.Hex(color),
    });

    public static Spray Sparks(int count, float reach, uint color = 0xFFC23C, float size = 9, float life = 0.32f) => new(new()
    {
        Sprites = ["VxStreak"], Bursts = [(0, count)], Duration = Moment, Life = (life * 0.6f, life), Speed = (reach * 2.4f, reach * 5), Spread = 360, Drag = 4.5f,
        FacesFlight = true, Size = (size * 0.6f, size), SizeOverLife = Shrinking, ColorOverLife = new((0, Rgba.White), (0.35f, Rgba.Lerp(Rgba.White, Rgba.Hex(color), 0.7f)), (1, Rgba.Hex(color))),
    });

    /// <summary>A ring that runs out over the ground and wears thin.</summary>
    public static Spray Wave(float size, uint color = 0xFFF3D6, float life = 0.35f, float delay = 0) => new(new()
    {
        Sprites = Waves, SpriteUse = SpriteUse.OverLife, Bursts = [(0, 1)], Duration = Moment, Delay = delay, Life = life, Size = size,
        ColorOverLife = new((0, Rgba.Hex(color)), (0.6f, Rgba.Hex(color)), (1, Rgba.Hex(color, 0))),
    })
    { IsFlat = true, Depth = EffectPart.OnGround };

    /// <summary>Solid bits that are thrown up, tumble and fall.</summary>
    public static Spray Debris(int count, float reach, float size, string[] sprites, uint color = 0xFFFFFF, float life = 0.7f) => new(new()
    {
        Sprites = sprites, Bursts = [(0, count)], Duration = Moment, Life = (life * 0.7f, life), Area = StartArea.Circle(reach * 0.3f),
        Speed = (reach * 1.2f, reach * 3), Spread = 150, Gravity = new(0, -reach * 6.5f), Size = (size * 0.6f, size),
        SizeOverLife = Curve.Smooth((0, 1), (0.8f, 1), (1, 0)), Angle = (-180, 180), Spin = (-500, 500), ColorOverLife = Rgba.Hex(color),
    });

    /// <summary>Something flat that stays on the ground and fades.</summary>
    public static Spray Mark(string sprite, float size, float life = 1.2f, uint color = 0xFFFFFF, float delay = 0) => new(new()
    {
        Sprites = [sprite], Bursts = [(0, 1)], Duration = Moment, Delay = delay, Life = life, Size = size, Angle = (-180, 180),
        SizeOverLife = Curve.Smooth((0, 0.7f), (0.1f, 1), (1, 1)), ColorOverLife = new((0, Rgba.Hex(color)), (0.6f, Rgba.Hex(color)), (1, Rgba.Hex(color, 0))),
    })
    { IsFlat = true, Depth = EffectPart.OnGround };

    private static Gradient Fading(uint color, float from) => new((0, Rgba.Hex(color)), (from, Rgba.Hex(color)), (1, Rgba.Hex(color, 0)));
    private static string[] Leaves(string name, int count) => [.. Enumerable.Range(0, count).Select(number => name + number)];
}
