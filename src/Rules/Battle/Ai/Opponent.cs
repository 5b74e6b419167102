using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// Plays a side that nobody else plays. It thinks once before each step, so that a faster screen does not make it
/// quicker, and draws its luck from a seed of its own. It believes that it sits at the upper end of the field: whoever
/// plays the lower one gets everything turned round.
/// </summary>
public abstract class Opponent(Battle battle, ObjectTeam team, int seed)
{
    protected readonly Battle battle = battle;
    protected readonly Random random = new(seed);

    public ObjectTeam Team { get; } = team;

    /// <summary>
    /// Puts a card on the field and gives the index of its first object. A server sets this to release the card as it
    /// does for players; otherwise it goes straight to the field.
    /// </summary>
    public Func<CardType, int, Vector2, int>? Play { get; set; }

    /// <summary>A step is about to come in a battle that is running.</summary>
    public abstract void DoUpdate();

    /// <summary>A point of the field as this opponent sees it, or one that it has chosen, as it lies on the field.</summary>
    protected internal Vector2 Turn(Vector2 at) => Team == ObjectTeam.OpponentTeam ? at : -at;

    /// <summary>Plays a card at a point that the opponent has chosen, and gives the index of its first object.</summary>
    protected int Release(CardType card, int level, Vector2 at) =>
        Play?.Invoke(card, level, Turn(at)) ?? battle.World.ReleaseCard(card, level, Turn(at), Team);
}
