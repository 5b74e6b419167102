using Wadi.Client.Home;

namespace Wadi.Client.Tests;

/// <summary>Whoever follows the guide arrives, whatever comes between.</summary>
public sealed class FirstEveningTests
{
    [Theory]
    [InlineData("Arabic", true, 0, 0)]
    [InlineData("English", false, 10, 1)]
    public void ANewPlayerWhoFollowsTheLightComesToTheFirstRealBattle(string language, bool restarts, int strayTaps, int defeats)
    {
        using var player = new Novice(language) { Restarts = restarts, StrayTaps = strayTaps, Defeats = defeats };
        player.PlayToFirstRealBattle();
        // Whoever has lost is shown once more how two cards are played.
        Assert.Equal(2 + 2 * defeats, player.CardsShown);
        string[] steps = [.. player.Lit.Select(static lit => lit.Split(':')[0]).Distinct()];
        // A finger that strays onto Battle does without the last one.
        Assert.Equal(["RECEIVE_FIRST_CHEST", "UPGRADE_CARD"], steps.Take(2));
        // What would have led astray before is at hand from now on.
        Assert.NotNull(GameUIManager.Instance!.Object.FindBelow("Ranking"));
        Assert.True(player.Complaints.Count == 0, string.Join("\n", player.Complaints.Distinct()));
    }
}
