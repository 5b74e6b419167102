namespace Wadi.Rules;

/// <summary>A king's or a princess's tower: troops walk to it, and its fall is a crown.</summary>
public class Tower : BaseBuilding
{
    public override bool IsHardTarget() => true;

    public override void DestroyObject()
    {
        battle.State.DestroyTower(!IsPlayerTeam(), objectType, buildingOnSide == BuildingOnSide.Left);
        base.DestroyObject();
    }
}
