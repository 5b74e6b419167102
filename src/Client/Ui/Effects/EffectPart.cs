using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>
/// One layer of an effect. Effects are lists of these, written down once and shared by all their instances; see
/// <see cref="Bursts"/> for those that are made of particles.
/// </summary>
public abstract record EffectPart
{
    /// <summary>Among what it is drawn in a battle: on the ground below every shadow, under everybody's feet, or before all that fights.</summary>
    public const int OnGround = -95, AtFeet = -80, InFront = 20;

    /// <summary>From the effect's own place, in its units.</summary>
    public Vector2 At { get; init; }
    public int Depth { get; init; } = InFront;

    /// <summary>Seconds until nothing of it is left.</summary>
    public abstract float Length { get; }

    /// <summary>Adds this part to a new instance.</summary>
    public abstract void AddTo(BaseEffect effect);

    /// <summary>Seconds that an effect gets which would never end.</summary>
    private const float Endless = 3;

    public static BaseEffect Make(IReadOnlyList<EffectPart> parts)
    {
        var effect = new BaseEffect();
        foreach (EffectPart part in parts)
        {
            part.AddTo(effect);
            effect.duration = Math.Max(effect.duration, float.IsFinite(part.Length) ? part.Length : Endless);
        }
        return effect;
    }
}

/// <summary>Particles of a kind.</summary>
public sealed record Spray(ParticleKind Kind) : EffectPart
{
    /// <summary>How much lower than wide the ground looks from where battles are seen.</summary>
    public const float GroundTilt = 0.8f;

    /// <summary>Drawn as if it lay on the ground.</summary>
    public bool IsFlat { get; init; }

    /// <summary>Belongs to the end of the effect's beam, which is listed before.</summary>
    public bool IsAtEnd { get; init; }

    /// <summary>Its particles live as long as the spell they belong to.</summary>
    public bool LastsLikeSpell { get; init; }

    public override float Length => Kind.TotalTime;

    public override void AddTo(BaseEffect effect)
    {
        var particles = new Particles(Kind) { Depth = Depth, At = At };
        if (IsFlat) particles.Object.LocalScale = new(1, GroundTilt, 1);
        if (LastsLikeSpell) effect.changeDuration.Add(particles);
        effect.particleSystems = [.. effect.particleSystems, particles];
        (IsAtEnd ? effect.planeCollider! : effect.Object).Children.Add(particles);
    }
}
