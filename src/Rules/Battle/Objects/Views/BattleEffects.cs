using System.Numerics;

namespace Wadi.Rules;

/// <summary>Whom a battle tells about the moments that can be seen and heard. This one keeps still.</summary>
public class BattleEffects
{
    /// <summary>The unit has entered a state: its state and its tables say what there is to show.</summary>
    public virtual void OnUnitAction(BaseUnit unit) { }
    public virtual void OnBuildingAction(BaseBuilding building) { }

    /// <summary>The other side has beaten it. Whoever dies by itself or crumbles with time is not beaten.</summary>
    public virtual void OnBeaten(BaseObject loser) { }

    /// <summary>A spell strikes, or lands.</summary>
    /// <param name="duration">Seconds that it lasts.</param>
    public virtual void OnSpellAction(UnitType type, ProjectileReference? projectileReference, Vector2 at, UnitSoundFX? sound, float duration) { }

    /// <summary>A shot is seen to hit.</summary>
    public virtual void OnUnitAttack(ProjectileReference projectileReference, Vector2 at) { }

    /// <summary>Shows an effect by its template's name.</summary>
    public virtual void ShowEffect(string name, Vector2 at) { }

    /// <summary>Plays one of the clips, and the same one only once in a frame.</summary>
    public virtual void PlaySound(string[] sounds) { }

    /// <summary>Ends the first of the clips, wherever it plays.</summary>
    public virtual void StopSound(string[] sounds) { }

    /// <summary>Plays a sound that is meant for the player alone.</summary>
    public virtual void PlayUISound(UISoundType soundType) { }
}
