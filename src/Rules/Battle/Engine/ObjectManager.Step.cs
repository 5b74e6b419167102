namespace Wadi.Rules;

public sealed partial class ObjectManager
{
    /// <summary>The loser's things fall one by one, so many steps apart.</summary>
    private const int ClearingSteps = 6;

    /// <summary>One step. Objects see each other where the step before has left them.</summary>
    public void OnFixedUpdate()
    {
        battle.frameNumber++;
        if (IsBattleEnd)
        {
            ClearLosingSide();
            return;
        }
        battle.Projectiles.DoUpdateProjectile();
        battle.Buffs.DoUpdate();
        for (int i = objectList.Count - 1; i >= 0; i--)
            if (!objectList[i].isDie) objectList[i].DoUpdate();
        _rolling.DoUpdate();
        _damage.DealDamage();
        battle.Physics.PhysicsUpdate();
        RemoveDead();
        CheckToReleaseObject();
        battle.State.CheckForBattleEnd();
        battle.State.DoUpdate();
        battle.Rewind.CheckForSave();
        battle.Comparison?.CompareFixedUpdate();
        battle.Simulation?.OnFixedUpdate();
    }

    /// <summary>The battle has ended on this device.</summary>
    public void EndBattle()
    {
        for (int i = objectList.Count - 1; i >= 0; i--) objectList[i].EndBattle(true);
        battle.Views.ClearProjectiles();
    }

    private void RemoveDead()
    {
        for (int i = objectList.Count - 1; i >= 0; i--)
            if (objectList[i].isDie) Remove(objectList[i], i);
        _rolling.RemoveDone();
    }

    private void Remove(BaseObject dead, int place)
    {
        objectList.RemoveAt(place);
        ObjectTeam team = dead.objectTeam;
        if (dead is BaseUnit unit) UnitsOf(team).Remove(unit);
        else if (dead is BaseBuilding building) BuildingsOf(team).Remove(building);
        else if (dead is BaseSpell spell) SpellsOf(team).Remove(spell);
        // Nobody remembers the dead: a battle that goes back in time could not find them again.
        foreach (BaseObject other in objectList)
        {
            if (other.target == dead) other.target = null;
            if (other.hardTarget == dead) other.hardTarget = null;
        }
    }

    /// <summary>
    /// With all crowns won every building of the loser falls, else its towers stay; then its troops fall. Whoever stays
    /// takes its turn all the same.
    /// </summary>
    private void ClearLosingSide()
    {
        BattleEndStatus status = battle.State.EndStatus;
        (int turn, int rest) = Math.DivRem(battle.frameNumber - battle.State.lastFrame - 1, ClearingSteps);
        if (rest != 0 || status is BattleEndStatus.None or BattleEndStatus.Draw) return;
        ObjectTeam loser = status == BattleEndStatus.PlayerWin ? ObjectTeam.OpponentTeam : ObjectTeam.PlayerTeam;
        List<BaseBuilding> buildings = BuildingsOf(loser);
        List<BaseUnit> units = UnitsOf(loser);
        if (turn >= buildings.Count)
        {
            if (turn - buildings.Count < units.Count) units[turn - buildings.Count].ForceDieUnit();
        }
        else if (!buildings[turn].IsHardTarget() || Math.Max(battle.State.homeCrown, battle.State.enemyCrown) >= GameConstants.MAX_CROW)
            buildings[turn].ForceDieBuilding();
    }
}
