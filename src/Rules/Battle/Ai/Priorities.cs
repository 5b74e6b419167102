using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// What an opponent by rules plays against what, and where. It comes from a table; each list is tried from the top. Points
/// are those of the upper side.
/// </summary>
public sealed partial class Priorities
{
    public DefensePriority[] defensePrioritySingle { get; private set; } = [];
    public AttackPriority[] attackPriority { get; private set; } = [];
    public SpellLocations[] spellLocations { get; private set; } = [];

    // Only the second table has these.
    public Combo[] cardCombos { get; private set; } = [];
    public AvoidCounter[] avoidCounter { get; private set; } = [];
}

/// <summary>How to answer a troop or building of the enemy's.</summary>
/// <param name="unit">What it answers.</param>
/// <param name="counterUnits">The cards for it, the best first.</param>
/// <param name="deploy">Places for them, one as good as the other.</param>
public sealed record DefensePriority(UnitType unit, CardType[] counterUnits, DropPoint[] deploy);

/// <summary>A place for an answer, given for an enemy on the left; on the right it is mirrored.</summary>
/// <param name="isRelative">Counted from where the enemy stands.</param>
/// <param name="delay">Seconds to wait before it.</param>
public readonly record struct DropPoint(Vector2 at, bool isRelative, float? delay);

/// <summary>What to attack with when there is nothing else to do.</summary>
/// <param name="troops">The cards, the best first.</param>
/// <param name="locations">Given for an enemy who has more on the left; otherwise they are mirrored. None for spells, which go to the weakest tower.</param>
public sealed record AttackPriority(CardType[] troops, Vector2[] locations);

/// <summary>A place at which spells are worth a thought.</summary>
public sealed record SpellLocations(Vector2 location, LaneMark lane, OffsetLocations[] offsetLocations);

/// <summary>A spot that is only thought of once the own tower on that side has fallen.</summary>
public enum LaneMark { None, Left, Right }

/// <summary>How far from the place a spell has to be aimed to hit it.</summary>
public readonly record struct OffsetLocations(CardType spell, Vector2 offset);

/// <summary>Cards that go together: the first one leads, the others follow at these distances from it.</summary>
public sealed record Combo(CardType[] card, Vector2[] deploy);

/// <summary>A follower that stays out of the way of what the enemy holds against it.</summary>
public sealed record AvoidCounter(CardType troop, CardType[] counter);
