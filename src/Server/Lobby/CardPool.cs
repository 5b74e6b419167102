using Wadi.Rules;

namespace Wadi.Server;

/// <summary>The cards that a player can find.</summary>
internal static class CardPool
{
    /// <summary>Those of a rarity that are found up to an arena.</summary>
    public static CardType[] Of(Rarity rarity, Arena arena) =>
        [.. BaseCardReference.GetAllCards().Where(card => card.inUse && card.rarity == rarity && card.unlockArena <= arena).Select(static card => card.type)];
}
