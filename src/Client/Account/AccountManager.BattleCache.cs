using Wadi.Rules;

namespace Wadi.Client.Account;

// How things stood when a battle began, so that the home screen can show what it has brought.
public sealed partial class AccountManager
{
    private int lastCrowNumber, lastGoldGainedInBattle;
    private Arena lastArena;
    private bool[] lastChests = new bool[GameConstants.MAX_PLAYER_CHEST];

    public void CacheChestAndCrownNumbForWinningAnimation() =>
        (lastCrowNumber, lastArena, lastChests) = (crownChestNumb, arena, Array.ConvertAll(chests, static chest => chest != null));

    public int GetCacheCrownNumb() => lastCrowNumber;
    public Arena GetCacheArena() => lastArena;
    public bool[] GetCacheChests() => lastChests;

    /// <summary>Gold that the home screen has not shown yet.</summary>
    public void CacheGainedGoldInBattle(int goldAmount) => lastGoldGainedInBattle = goldAmount;
    public int GetLastGainedGoldInBattle() => lastGoldGainedInBattle;
}
