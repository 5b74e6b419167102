using Wadi.Client.Battles;
using Wadi.Rules;

namespace Wadi.Client.Base;

// What is heard of a battle: objects say what they do, their tables say how it sounds.
public sealed partial class SfxManager
{
    /// <summary>Heavy steps are heard at every second blow, whoever of a kind strikes it.</summary>
    private bool _skipsGiant, _skipsRoyalGiant;

    public void OnUnitActionEvent(UnitActionEvent e)
    {
        if (e.baseUnit.sound is not { } sound) return;
        UnitType? type = e.baseUnit.unitReference?.type;
        switch (e.baseUnit.objectState)
        {
            case ObjectState.Deploy: AddToQueue(sound.startDeployEvent); break;
            case ObjectState.FinishDeploy: AddToQueue(sound.endDeployEvent); break;
            case ObjectState.StartAttack when type == UnitType.Giant && IsSkipped(ref _skipsGiant): break;
            case ObjectState.StartAttack when type == UnitType.RoyalGiant && IsSkipped(ref _skipsRoyalGiant): break;
            case ObjectState.StartAttack: AddToQueue(sound.startAttackAnimationEvent); break;
            // Who flies and shoots nothing is heard when he strikes; the balloon's baskets creak once more behind it.
            case ObjectState.DealDamage when type is UnitType.Balloon or UnitType.Minion or UnitType.MegaMinion:
            case ObjectState.FinishAttack when type is not (UnitType.Minion or UnitType.MegaMinion):
                AddToQueue(sound.endAttackAnimationEvent);
                break;
            case ObjectState.Die:
                AddToQueue(sound.dropWeaponEvent);
                AddToQueue(sound.deathEvent);
                break;
        }
    }

    public void OnBuildingActionEvent(BuildingActionEvent e)
    {
        BaseBuilding building = e.baseBuilding;
        switch (building.objectState)
        {
            case ObjectState.Deploy: AddToQueue(building.sound?.startDeployEvent ?? []); break;
            case ObjectState.FinishDeploy: AddToQueue(building.sound?.endDeployEvent ?? []); break;
            case ObjectState.Die:
                if (building.GetObjectTeam() == ObjectTeam.OpponentTeam) PlayUISound(UISoundType.ENEMY_TOWER_DESTROYED);
                if (building.IsBombBuilding()) EffectManager.Instance.ShakeCamera();
                AddToQueue(building.sound?.deathEvent ?? []);
                break;
        }
    }

    public void OnSpellActionEvent(SpellActionEvent e) => AddToQueue(e.sound?.projectileHitEvent ?? []);

    private static bool IsSkipped(ref bool skips)
    {
        bool skipped = skips;
        skips = !skips;
        return skipped;
    }
}
