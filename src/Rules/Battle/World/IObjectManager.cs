namespace Wadi.Rules;

/// <summary>What the world of bodies asks of those who know the battle's objects.</summary>
public interface IObjectManager
{
    /// <summary>The first object with that index among the opponent's, or among the player's when <paramref name="isPlayer"/> is false.</summary>
    BaseObject? GetTargetByIndex(int targetIndex, bool isPlayer);

    /// <summary>Which of the enemy's princess towers still keep the player out.</summary>
    BlockAreaType GetBlockAreaType();

    /// <summary>Queues damage for the damage phase of a step.</summary>
    void ScheduleSingleDamage(BaseObject target, int damage, int crownTowerDamage, bool isRangeAttack, string attackerName);

    void AddToBattleLog(BattleLog data);
}
