using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// A push under way: a troop that leads, and the cards that follow it one after the other. It is given up when the leader
/// has fallen.
/// </summary>
public sealed class AIComboQueue(AIManager ai, IReadOnlyList<PlayerCard> enemyCards)
{
    /// <param name="offsetPos">Its place, counted from where the leader is by then.</param>
    /// <param name="enablingUnitIndex">The leader.</param>
    private readonly record struct AIQueueCombo(CardType cardType, Vector2 offsetPos, int enablingUnitIndex);

    private const float DelayBetweenFollowers = 2;

    /// <summary>The part of their hit points below which the tanks on the field are not worth a push.</summary>
    private const float tankHPCheckpoint2 = 0.3f;

    private static readonly UnitType[] Tanks =
    [
        UnitType.Knight, UnitType.BabyDragon, UnitType.MiniGhoul, UnitType.Barbarian, UnitType.Giant, UnitType.Prince, UnitType.DarkPrince,
        UnitType.GiantSkeleton, UnitType.RoyalGiant, UnitType.Ghoul, UnitType.Golem, UnitType.Golemite, UnitType.Valkyrie,
    ];

    private readonly Queue<AIQueueCombo> _queueCombos = new();
    private float _delayComboTime;
    private bool _isCheckingTank;

    public bool isPushing { get; private set; }

    /// <summary>Lets all cards of a combination but the first follow a troop.</summary>
    public void Push(Combo combo, int leaderIndex)
    {
        for (int i = 1; i < combo.card.Length; i++) _queueCombos.Enqueue(new(combo.card[i], combo.deploy[i], leaderIndex));
        _delayComboTime = DelayBetweenFollowers;
        isPushing = true;
    }

    /// <summary>A troop has been played. Once it was a tank, the next push is watched.</summary>
    public void Watch(UnitType unit) => _isCheckingTank |= IsTank(unit);

    public void DoUpdateComboToDrop()
    {
        if (_delayComboTime > 0)
        {
            _delayComboTime -= Battle.fixedBattleUpdateTime;
            return;
        }
        if (!_queueCombos.TryPeek(out AIQueueCombo next))
        {
            isPushing = false;
            return;
        }
        if (ai.IsCardOnHand(next.cardType) < 0)
        {
            _queueCombos.Dequeue();
            return;
        }
        if (ai.board.GetOwnObject(next.enablingUnitIndex) is not { } leader)
        {
            GiveUp();
            return;
        }
        if (_isCheckingTank && AreTanksSpent())
        {
            GiveUp();
            _isCheckingTank = false;
            return;
        }
        if (!ai.CanPay(next.cardType)) return;
        ai.AddUnit(next.cardType, PlaceFor(next, ai.board.PlaceOf(leader)));
        _delayComboTime = DelayBetweenFollowers;
        _queueCombos.Dequeue();
    }

    private static bool IsTank(UnitType unit) => Array.IndexOf(Tanks, unit) >= 0;

    private void GiveUp()
    {
        isPushing = false;
        _queueCombos.Clear();
    }

    /// <summary>Whether the enemy's tanks are nearly down, or there are none: then it needs no push against them.</summary>
    private bool AreTanksSpent()
    {
        float left = 0, whole = 0;
        foreach (BaseUnit unit in ai.board.EnemyUnits)
        {
            if (!IsTank(unit.GetObjectType())) continue;
            left += unit.objectHitPoint;
            whole += unit.objectData.hitPoint;
        }
        return left <= tankHPCheckpoint2 * whole;
    }

    private Vector2 PlaceFor(in AIQueueCombo next, Vector2 leader)
    {
        Vector2 at = leader + next.offsetPos;
        // Across the river it may set down nothing: they wait at the bridge.
        if (at.Y < 0) at = new(leader.X < 0 ? -67 : 67, 11);
        CardType card = next.cardType;
        if (!IsCountered(card)) return at;
        return card switch
        {
            CardType.ThreeMusketeers => new(0, Math.Max(at.Y, 15)),
            CardType.Barbarians => new(-at.X, at.Y),
            _ => at,
        };
    }

    private bool IsCountered(CardType card)
    {
        foreach (AvoidCounter entry in ai.aiData.prioritiesUnits.avoidCounter)
            if (entry.troop == card)
                foreach (PlayerCard enemy in enemyCards)
                    if (Array.IndexOf(entry.counter, enemy.cardType) >= 0) return true;
        return false;
    }
}
