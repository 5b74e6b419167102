using System.Numerics;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Base;

/// <summary>Tells the listeners of the running application's event bus.</summary>
public class BusEffects : BattleEffects
{
    // The bus is done with an event when the call returns, so the same ones serve for good.
    private readonly UnitActionEvent _unitAction = new();
    private readonly BuildingActionEvent _buildingAction = new();
    private readonly SpellActionEvent _spellAction = new();
    private readonly UnitAttackActionEvent _unitAttack = new();

    public override void OnUnitAction(BaseUnit unit)
    {
        _unitAction.baseUnit = unit;
        EventManager.Instance.TriggerEvent(_unitAction);
    }

    public override void OnBuildingAction(BaseBuilding building)
    {
        _buildingAction.baseBuilding = building;
        EventManager.Instance.TriggerEvent(_buildingAction);
    }

    public override void OnSpellAction(UnitType type, ProjectileReference? projectileReference, Vector2 at, UnitSoundFX? sound, float duration)
    {
        (_spellAction.type, _spellAction.projectileReference, _spellAction.spellTargetPos) = (type, projectileReference, at);
        (_spellAction.sound, _spellAction.duration) = (sound, duration);
        EventManager.Instance.TriggerEvent(_spellAction);
    }

    public override void OnUnitAttack(ProjectileReference projectileReference, Vector2 at)
    {
        (_unitAttack.projectileReference, _unitAttack.targetPos) = (projectileReference, at);
        EventManager.Instance.TriggerEvent(_unitAttack);
    }
}

/// <summary>A unit has entered a state.</summary>
public sealed record UnitActionEvent : BaseUIEvent
{
    public BaseUnit baseUnit = null!;
}

/// <summary>A building has entered a state.</summary>
public sealed record BuildingActionEvent : BaseUIEvent
{
    public BaseBuilding baseBuilding = null!;
}

/// <summary>A spell or its projectile has landed.</summary>
public sealed record SpellActionEvent : BaseUIEvent
{
    public UnitType type;
    public ProjectileReference? projectileReference;
    public Vector2 spellTargetPos;
    public UnitSoundFX? sound;

    /// <summary>Seconds that the spell lasts.</summary>
    public float duration;
}

/// <summary>A shot has been seen to land.</summary>
public sealed record UnitAttackActionEvent : BaseUIEvent
{
    public ProjectileReference projectileReference = null!;
    public Vector2 targetPos;
}

/// <summary>Something goes from an attacker to its target.</summary>
public sealed record UnitAttackEffectActionEvent : BaseUIEvent
{
    public UnitType type;
    public UnitEffect effectReference = null!;
    public Vector3 startPos;
    public Vector3 targetPos;
}
