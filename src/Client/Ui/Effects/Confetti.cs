using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Confetti in the game's colours that falls from above the screen for as long as the object is shown.</summary>
public sealed class Confetti : Widget
{
    private static readonly uint[] Colors = [ColorValues.Brass, 0xFF7AA8, 0x3CD6CC, ColorValues.Cream];

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (uint color in Colors) Children.Add(new ParticleSystem(MakeParticles(color)));
    }

    private static ParticleSettings MakeParticles(uint color) => new()
    {
        Sprites = ["VxPatch", "VxDot", "VxStar"], IsLooping = true, ParticlesPerSecond = 7, LifetimeSeconds = (4.5f, 6),
        EmissionArea = EmissionArea.Box(760, 10), DirectionDegrees = -90, SpreadDegrees = 40,
        Speed = (150, 230), Size = (12, 26), Angle = (-180, 180), RotationDegreesPerSecond = (-240, 240),
        ColorOverLife = new((0, Rgba.FromHex(color)), (0.85f, Rgba.FromHex(color)), (1, Rgba.FromHex(color, 0))),
    };
}
