using Wadi.Rules;

namespace Wadi.Duels;

/// <summary>Collects the results of battles for each bot: wins, fallen towers, duration and played cards.</summary>
internal sealed class BotResultTable
{
    /// <summary>A card is reported as seldom played if its share is below this fraction of the average.</summary>
    private const float SeldomPlayedFraction = 0.3f;

    private readonly Dictionary<NPC, BotResults> _resultsByBot = [];
    private readonly Lock _lock = new();

    /// <summary>Adds the result of a battle for one of its two sides. A draw counts as half a win.</summary>
    public void Add(NPC npc, BotBattle duel, bool isLower)
    {
        lock (_lock)
        {
            if (!_resultsByBot.TryGetValue(npc, out BotResults? row)) _resultsByBot.Add(npc, row = new());
            row.winPoints += duel.State.EndStatus switch { BattleEndStatus.Draw => 0.5f, BattleEndStatus.PlayerWin => isLower ? 1 : 0, _ => isLower ? 0 : 1 };
            row.battleCount++;
            row.fallenTowerCount += duel.FallenTowerCount;
            row.battleSeconds += duel.State.battleTime;
            foreach (CardType card in duel.GetPlayedCards(isLower ? ObjectTeam.PlayerTeam : ObjectTeam.OpponentTeam))
                row.playCountByCard[card] = row.playCountByCard.GetValueOrDefault(card) + 1;
        }
    }

    /// <summary>
    /// Returns a table with the share of wins, the fallen towers and the duration for each bot, and the cards that it hardly ever plays.
    /// </summary>
    public override string ToString() => string.Join('\n', _resultsByBot.OrderBy(static row => row.Key).Select(static row =>
        FormatResults(row.Key.ToString(), row.Value))
        .Append(FormatResults("all", new()
        {
            winPoints = _resultsByBot.Values.Sum(static r => r.winPoints), battleCount = _resultsByBot.Values.Sum(static r => r.battleCount),
            fallenTowerCount = _resultsByBot.Values.Sum(static r => r.fallenTowerCount), battleSeconds = _resultsByBot.Values.Sum(static r => r.battleSeconds),
        })));

    private static string FormatResults(string name, BotResults row) =>
        $"{name,-6} {row.winPoints / row.battleCount,6:P0} {(float)row.fallenTowerCount / row.battleCount,6:F1} {row.battleSeconds / row.battleCount,6:F0} s  {string.Join(' ', GetSeldomPlayedCards(name, row))}";

    private static IEnumerable<CardType> GetSeldomPlayedCards(string name, BotResults row)
    {
        IEnumerable<CardType> deck = Enum.TryParse(name, out NPC npc) && npc >= NPC.AI1
            ? PredefinedDeckReference.Get(NPCReference.Get(npc)!.predefinedDeck)!.cardList.Select(static card => card.cardType) : [];
        return deck.Where(card =>
            row.playCountByCard.GetValueOrDefault(card) < SeldomPlayedFraction * row.playCountByCard.Values.Sum() / GameConstants.MAX_CARD_IN_DECK);
    }

    /// <summary>Sums of the results of one bot in all its battles.</summary>
    private sealed class BotResults
    {
        public float winPoints;
        public int battleCount;
        public int fallenTowerCount;
        public float battleSeconds;
        public readonly Dictionary<CardType, int> playCountByCard = [];
    }
}
