namespace Wadi.Rules;

/// <summary>An object in a few numbers, as another device or the server saw it.</summary>
/// <param name="states">
/// Type, index, level, hit points, future hit points, place on its way, a hundred times x and y, and whether it was spawned.
/// </param>
/// <param name="shouldFlipPos">It was seen from the other side.</param>
public struct ObjectBasicState(ReadOnlySpan<short> states, bool shouldFlipPos)
{
    public readonly UnitType objectType = (UnitType)states[0];
    public readonly int objectIndex = states[1];
    public readonly int objectLevel = states[2];
    public readonly int hitPoint = states[3];
    public readonly int futureHitPoint = states[4];
    public readonly int currentNodeIndex = states[5];
    public readonly float x = states[6] / 100f;
    public readonly float y = states[7] / 100f;
    public readonly int selfSpawn = states[8];
    public readonly bool shouldFlipPos = shouldFlipPos;

    // What a comparison has found.
    public bool isMatch;
    public bool isMatchHitPoint;
    public bool isMatchPos;

    public override readonly string ToString() => FormattableString.Invariant(
        $"type: {objectType}, objectIndex: {objectIndex}, objectLevel: {objectLevel} shouldFlipPos {shouldFlipPos}, hitPoint: {hitPoint}, x: {x}, y: {y}, currentNodeIndex: {currentNodeIndex}");
}
