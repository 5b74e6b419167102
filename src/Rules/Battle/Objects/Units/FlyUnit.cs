namespace Wadi.Rules;

/// <summary>
/// Troop that flies. It collides only with other flying units and needs no path.
/// Only attackers that can hit the air can attack it.
/// </summary>
public class FlyUnit : RangeUnit
{
    public override bool IsFlyUnit() => true;
}
