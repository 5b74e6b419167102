using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// All there is to say of a shot when it is fired: who fires it, what it does, and where it goes. A plain value, so that
/// a snapshot keeps it as it is.
/// </summary>
public readonly record struct ProjectileProperties
{
    public const int NoTarget = -1;

    /// <summary>The kind of shot, and the shooter's row at its level.</summary>
    public required ProjectileReference reference { get; init; }
    public required BaseUnitLevelReference shotObjectData { get; init; }
    public BaseUnitReference shotObjectReference => shotObjectData.unitReference!;
    public UnitType shotObjectType => shotObjectData.type;
    public int shotObjectIndex { get; init; }
    public ObjectTeam attackerTeam { get; init; }
    public string attackerName { get; init; }

    /// <summary>Whom it is aimed at; <see cref="NoTarget"/> for a place.</summary>
    public int targetObjectIndex { get; init; }

    // Where it starts and where it lands, as the battle sees it.
    public Vector2 shotObjectPos { get; init; }
    public Vector2 targetPos { get; init; }

    // The same as it is drawn: the muzzle, the flash before it, and where on the target it strikes.
    public Vector2 startPos { get; init; }
    public Vector2 effectPos { get; init; }
    public Vector2 targetEffectPos { get; init; }

    /// <summary>Its place in a volley, which all the points above have in them.</summary>
    public Vector2 posOffset { get; init; }

    public UnitSoundFX? sound { get; init; }
    public UnitEffect? effectReference { get; init; }

    /// <summary>A spell's shot comes from the king, whom the spell itself does not show.</summary>
    public bool isSpell => ObjectKinds.IsSpell(shotObjectType);

    /// <summary>The level of the troops that come out of it.</summary>
    public int spawnCharacterLevel => shotObjectData.level + shotObjectReference.spawnCharacterLevelIndex;

    /// <summary>A shot at an enemy.</summary>
    /// <param name="aim">Where to shoot, if not at its centre.</param>
    public static ProjectileProperties At(BaseObject target, BaseObject shooter, ProjectileReference reference, Vector2? aim = null)
    {
        Vector2 at = aim ?? target.currentPosition;
        return From(shooter, reference) with
        {
            targetObjectIndex = target.objectIndex,
            targetPos = at,
            startPos = Flat(shooter.prefab.bulletPos),
            effectPos = Flat(shooter.prefab.effectPos),
            targetEffectPos = at + Flat(target.targetOffset),
        };
    }

    /// <summary>A shot at a place.</summary>
    public static ProjectileProperties At(Vector2 place, BaseObject shooter, ProjectileReference reference)
    {
        Vector2 muzzle = shooter.IsSpell() ? shooter.currentPosition : Flat(shooter.prefab.bulletPos);
        return From(shooter, reference) with { targetPos = place, startPos = muzzle, effectPos = muzzle, targetEffectPos = place };
    }

    /// <summary>The same shot at another place in its volley.</summary>
    public ProjectileProperties Beside(Vector2 offset)
    {
        Vector2 way = offset - posOffset;
        return this with
        {
            posOffset = offset,
            targetPos = targetPos + way,
            targetEffectPos = targetEffectPos + way,
            // Arrows from afar set out a little apart too.
            startPos = isSpell ? startPos + way / 3 : startPos,
        };
    }

    private static ProjectileProperties From(BaseObject shooter, ProjectileReference reference) => new()
    {
        reference = reference,
        shotObjectData = shooter.objectData,
        shotObjectIndex = shooter.objectIndex,
        attackerTeam = shooter.objectTeam,
        attackerName = shooter.objectTestName,
        targetObjectIndex = NoTarget,
        shotObjectPos = shooter.currentPosition,
        sound = shooter.sound,
        effectReference = shooter.effect,
    };

    private static Vector2 Flat(Vector3 at) => new(at.X, at.Y);
}
