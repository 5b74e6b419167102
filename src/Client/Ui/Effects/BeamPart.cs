using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A stroke from the effect to its end: lightning, a jet of oil, a ray of the sun.</summary>
/// <param name="Seconds">How long it shows; infinite for one that burns until it is taken away.</param>
public sealed record BeamPart(float Width, uint Color, float Seconds) : EffectPart
{
    /// <summary>The dark line round it, as everything in this world has.</summary>
    public uint Edge { get; init; } = 0x3A1530;
    public uint Heart { get; init; } = 0xFFFFFF;

    /// <summary>How far it bends aside on its way.</summary>
    public float Sway { get; init; }

    /// <summary>Bends in corners that leap about, instead of swinging.</summary>
    public bool IsJagged { get; init; }

    /// <summary>Its width at its end, as a share.</summary>
    public float Tip { get; init; } = 0.6f;

    /// <summary>Where it ends. Without this it is aimed: its end is put on its target.</summary>
    public Vector2? To { get; init; }

    public override float Length => Seconds;

    public override void AddTo(BaseEffect effect)
    {
        SceneObject end = new("End") { At = To ?? new(0, 44) };
        if (To == null) effect.planeCollider = end;
        effect.Children.Add(new Beam(this, end) { At = At });
        effect.Children.Add(end);
    }
}
