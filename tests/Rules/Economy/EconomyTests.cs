namespace Wadi.Rules.Tests;

public sealed class EconomyTests : IDisposable
{
    private readonly TestData _builtIn = new(("GameConstants.csv", ""));

    public void Dispose() => _builtIn.Dispose();

    [Theory]
    [InlineData(1, 1, Rarity.Common, 2)]
    [InlineData(3, 5, Rarity.Rare, 240)]
    [InlineData(1, 3, Rarity.Legend, 240000)]
    [InlineData(1, 1, (Rarity)7, 99999999)]
    public void EachCopyOfADayCostsAStepMore(int from, int to, Rarity rarity, int price) =>
        Assert.Equal(price, Economy.GetPurchaseCardPrice(from, to, rarity));

    [Fact]
    public void ADayOfFreeCardsCostsNothing()
    {
        using var test = new TestData(("GameConstants.csv", "name | value\nPRICE_INCREASE_RARE | 0"));
        Assert.Equal(0, Economy.GetPurchaseCardPrice(1, 3, Rarity.Rare));
    }

    [Theory]
    [InlineData(0, 1), InlineData(1, 1), InlineData(10, 1), InlineData(50, 4), InlineData(55, 4), InlineData(64, 5)]
    [InlineData(100, 8), InlineData(1000, 60), InlineData(10000, 500), InlineData(1000000, 45000), InlineData(1000001, 999999)]
    public void MissingGoldIsPaidAlongTheCurve(int gold, int gems) => Assert.Equal(gems, Economy.ConvertGoldToGem(gold));

    [Theory]
    [InlineData(0, 0), InlineData(1, 1), InlineData(600, 1), InlineData(601, 2), InlineData(43200, 72)]
    public void EveryTimeSliceBegunCostsAGem(int seconds, int gems) => Assert.Equal(gems, Economy.ConvertTimeToGem(seconds));

    [Fact]
    public void ChestsTakeTheirTime()
    {
        Assert.Equal(15, Economy.GetChestUnlockSeconds(ChestType.Training));
        Assert.Equal(10800, Economy.GetChestUnlockSeconds(ChestType.Silver));
        Assert.Equal(0, Economy.GetChestUnlockSeconds(ChestType.Crown));
    }

    [Fact]
    public void ACardHoldsWhatItsNextRaisesUseUpAndSomeToSpare()
    {
        using var test = new TestData(("RarityLevel.csv", """
            rarity | level | copies | gold | exp | max
            Rare | 1 | 0 | 0 | 0 | 3
            Rare | 2 | 20 | 50 | 5 | 3
            Rare | 3 | 50 | 150 | 9 | 3
            """));

        Assert.Equal(80, Economy.GetMaxCardPlayerCanKeep(Rarity.Rare, 1));
        Assert.Equal(10, Economy.GetMaxCardPlayerCanKeep(Rarity.Rare, 3));
        Assert.Equal(3000, Economy.ConvertExcessCardToGold(Rarity.Epic, 3));
    }

    [Fact]
    public void ChestsTellHowManyRareCardsTheyHold()
    {
        string price = string.Concat(Enumerable.Repeat(" | 0", 16));
        using var test = new TestData(
            ("ChestData.csv", "type" + string.Concat(Enumerable.Repeat(" | x", 20)) + $"""

                Silver | 3 | 49 | 1 | 2{price}
                Training | 0 | 8 | 1 | 2{price}
                Epic | 3 | 20 | 1 | 2{price}
                """),
            ("ChestProbabilities.csv", "type | rare | epic | legend\nSilver | 7 | 100 | 0\nTraining | 3 | 0 | 0"));

        Assert.Equal(7, ChestProbability.GetCardNumber(ChestType.Silver, Arena.Arena3, Rarity.Rare));
        Assert.Equal(0, ChestProbability.GetCardNumber(ChestType.Silver, Arena.Arena3, Rarity.Epic));
        Assert.Equal(0, ChestProbability.GetCardNumber(ChestType.Silver, Arena.Arena3, Rarity.Legend));
        Assert.Equal(2, ChestProbability.GetCardNumber(ChestType.Training, Arena.Arena5, Rarity.Rare));
        Assert.Equal(20, ChestProbability.GetCardNumber(ChestType.Epic, Arena.Arena3, Rarity.Rare));
        Assert.Equal(0, ChestProbability.GetCardNumber(ChestType.Gold, Arena.Arena3, Rarity.Rare));
    }
}
