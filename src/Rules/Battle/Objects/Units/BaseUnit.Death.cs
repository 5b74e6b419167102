namespace Wadi.Rules;

/// <summary>What some troops do to others by dying.</summary>
public partial class BaseUnit
{
    /// <summary>Seconds that the fuse of its bomb burns.</summary>
    protected float bombDeployTime => (BaseUnitReference.Get(unitReference.spawnCharacter)?.deployTime ?? 0) / 1000f;

    /// <summary>Hurts everybody around.</summary>
    protected void Burst() => battle.Fight.DealAoEDamageTo(
        currentPosition, objectTeam, objectData.deathDamage, objectData.deathDamage, unitReference.deathDamageRadius,
        unitReference.deathDamageGround, unitReference.deathDamageAir, objectTestName);

    protected void PushAway() => battle.Fight.PushAway(currentPosition, objectTeam, unitReference.deathDamageRadius, unitReference.deathPushBack);

    /// <summary>Leaves a bomb whose fuse burns already.</summary>
    protected void DropBomb()
    {
        Release(1, currentPosition);
        ShowSandClock(bombDeployTime);
    }
}
