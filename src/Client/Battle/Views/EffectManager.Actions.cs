using System.Numerics;
using Wadi.Client.Ui;
using Wadi.Rules;

namespace Wadi.Client.Battles;

public sealed partial class EffectManager
{
    private void OnUnitActionEvent(UnitActionEvent e)
    {
        BaseUnit unit = e.baseUnit;
        if (IsSeenAlready || unit.effect is not { } effect) return;
        UnitType type = unit.objectType;
        switch (unit.objectState)
        {
            case ObjectState.Deploy:
                // A whole nest of them raises one cloud of dust.
                if (type != UnitType.Skeleton || unit.GetDelayAnimIndex() == 0) Show(effect.deployEvent, PlaceOf(unit));
                break;
            case ObjectState.StartAttack:
                if (unit.readyToAttack && !unit.IsRangeUnit() && type != UnitType.InfernoDragon) ShowAttack(unit, effect.attackEvent);
                break;
            case ObjectState.DealDamage:
                if (unit.target is not { } target || type == UnitType.InfernoDragon) break;
                if (unit.IsRangeUnit()) ShowAttack(unit, effect.attackEvent);
                else Show(effect.hitEvent, target.IsBuilding() && unit.prefab is UnitPrefab attacker ? attacker.BlowOn(target) : AimAt(target));
                break;
            case ObjectState.Die:
                // Fliers burst in the air, not over their shadows.
                Show(effect.dieEvent, unit.IsFlyUnit() ? AimAt(unit) : PlaceOf(unit));
                if (type == UnitType.Balloon) ShakeCamera();
                break;
        }
    }

    /// <summary>What leaves a weapon. Some weapons send a beam to their target.</summary>
    private void ShowAttack(BaseUnit unit, string name)
    {
        Vector2 from = Flat(unit.prefab.effectPos);
        bool hasBeam = unit.objectState == ObjectState.DealDamage && unit.objectType is UnitType.Musketeer or UnitType.Wizard or UnitType.IceWizard
            or UnitType.Minion or UnitType.Prince or UnitType.ZapMachine or UnitType.LavaHound or UnitType.MegaMinion;
        if (!hasBeam) Show(name, from);
        else if (unit.target is { } target) Direct(Show(name, from), unit, target);
    }

    private void OnBuildingActionEvent(BuildingActionEvent e)
    {
        BaseBuilding building = e.baseBuilding;
        if (IsSeenAlready || building.effect is not { } effect) return;
        UnitType type = building.objectType;
        switch (building.objectState)
        {
            case ObjectState.Deploy:
                Show(effect.deployEvent, PlaceOf(building));
                break;
            case ObjectState.DealDamage when type != UnitType.InfernoTower:
                BaseEffect? shot = Show(effect.attackEvent, Flat(building.prefab.bulletPos));
                if (type is UnitType.Tesla or UnitType.Xbow && building.target is { } target) Direct(shot, building, target);
                break;
            case ObjectState.FinishAttack when type != UnitType.InfernoTower:
                if (building.target is { } hit) Show(effect.hitEvent, AimAt(hit));
                break;
            case ObjectState.Die:
                Show(effect.dieEvent, PlaceOf(building));
                if (building.IsHardTarget()) ShakeCamera();
                break;
        }
    }

    /// <summary>A spell strikes. What those that last do to the ground follows from the battle, see <see cref="SpellGrounds"/>.</summary>
    private void OnSpellActionEvent(SpellActionEvent e)
    {
        if (IsSeenAlready) return;
        Vector2 at = e.spellTargetPos;
        string hit = e.projectileReference?.hitEffect ?? None;
        switch (e.type)
        {
            case UnitType.Fireball or UnitType.Rocket or UnitType.Lightning:
                Show(hit, at);
                ShakeCamera();
                break;
            case UnitType.Arrows or UnitType.GoblinBarrel or UnitType.TheLog: Show(hit, at); break;
            case UnitType.Zap: Show("VxLightningZap" + Random.Shared.Next(1, 5), at); break;
        }
    }

    /// <summary>A shot has been seen to hit. The arrows of a volley each strike in their own way.</summary>
    private void OnUnitAttackActionEvent(UnitAttackActionEvent e)
    {
        if (IsSeenAlready) return;
        ProjectileReference shot = e.projectileReference;
        Show(shot.type == ProjectileType.PrincessProjectileDeco ? shot.hitEffect + Random.Shared.Next(3) : shot.hitEffect, e.targetPos);
    }

    private static void Direct(BaseEffect? effect, BaseObject from, BaseObject target)
    {
        if (effect == null) return;
        RotateEffectToTarget(effect.Object, PlaceOf(from), AimAt(target));
        if (effect.planeCollider is { } end) end.Position = effect.Object.Parent!.FromLocal(new(AimAt(target), 0));
    }
}
