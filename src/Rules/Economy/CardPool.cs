namespace Wadi.Rules;

/// <summary>The cards that a player can find.</summary>
public static class CardPool
{
    /// <summary>Those of a rarity that are found up to an arena.</summary>
    public static CardType[] Of(Rarity rarity, Arena arena) =>
        [.. BaseCardReference.GetAllCards().Where(card => card.inUse && card.rarity == rarity && card.unlockArena <= arena).Select(static card => card.type)];

    /// <summary>The same for whoever must have one: before any can be found, the first of them. Where all have been taken out of the game, commoner ones.</summary>
    public static CardType[] Nearest(Rarity rarity, Arena arena)
    {
        while (rarity > Rarity.Common && Of(rarity, Arena.Total).Length == 0) rarity--;
        while (arena < Arena.Total && Of(rarity, arena).Length == 0) arena++;
        return Of(rarity, arena);
    }
}
