using Wadi.Rules;

namespace Wadi.Server;

internal enum CardKind { Building, Troop, Spell }

internal static class CardKinds
{
    /// <summary>Buildings have the numbers below the troops', spells those above.</summary>
    public static CardKind Of(CardType card) =>
        ObjectKinds.IsSpell(card) ? CardKind.Spell : card < CardType.Knight ? CardKind.Building : CardKind.Troop;
}
