using System.Numerics;

namespace Wadi.Rules;

/// <summary>Where the troops of a card stand around the point at which it is dropped, in world units.</summary>
public static class UnitPosition
{
    private static readonly Vector2[] Alone = [Vector2.Zero];

    public static Vector2[] GetUnitSpawnOffset(CardType cardType) => BaseCardReference.Get(cardType)?.unitOffsets ?? Alone;

    /// <summary>Those of the first card that puts such a troop on the field.</summary>
    public static Vector2[] GetUnitSpawnOffset(UnitType unitType)
    {
        foreach (BaseCardReference card in GameData.Current.Cards)
            if (card.summonUnitType == unitType) return card.unitOffsets;
        return Alone;
    }
}
