namespace Wadi.Rules;

/// <summary>A king's or a princess's tower: troops walk to it, and its fall is a crown.</summary>
public class Tower : BaseBuilding
{
    public override bool IsHardTarget() => true;

    /// <summary>Who plays their first battles meets towers that fall more easily.</summary>
    public override void GetObjectData()
    {
        base.GetObjectData();
        if (IsPlayerTeam()) return;
        objectHitPoint = objectFutureHitPoint = objectMaxHitPoint = (int)(objectData.hitPoint * (battle.State.crowTowerHPDebuff / 100.0));
    }

    // Some cards have a damage of their own against towers.

    public override void ReceiveDamage(int damage, int crownTowerDamage, bool receiveFutureDamage, string attackerName, bool reduceByTime) =>
        base.ReceiveDamage(crownTowerDamage != 0 ? crownTowerDamage : damage, crownTowerDamage, receiveFutureDamage, attackerName, reduceByTime);

    public override void ReceiveFutureDamage(int damage, int crownTowerDamage, float timeReceiveDamage, string attackerName) =>
        BookDamage(crownTowerDamage != 0 ? crownTowerDamage : damage, timeReceiveDamage);

    public override void DestroyObject()
    {
        battle.State.DestroyTower(!IsPlayerTeam(), objectType, buildingOnSide == BuildingOnSide.Left);
        base.DestroyObject();
    }
}
