using Wadi.Duels;
using Wadi.Rules;

// Lets the opponents that play by rules fight each other without a window:
//   dotnet run -c Release --project tools/Duels -- 1000
// Each profile also meets somebody of its own strength who plays without much thought. To read one such battle, card by card:
//   dotnet run -c Release --project tools/Duels -- AI8 SEED
if (args.Length > 0 && !char.IsDigit(args[0][0]) && Enum.TryParse(args[0], out NPC one))
{
    Console.WriteLine(AgainstCareless(NPCReference.Get(one)!, args.Length > 1 ? int.Parse(args[1]) : 1).Describe());
    return;
}
int count = args is [var text] && int.TryParse(text, out int wanted) ? wanted : 264;
NPCReference[] profiles = [.. GameData.Standard.Opponents.Where(static npc => npc.type >= NPC.AI1)];
(int, int)[] pairs = [.. from a in Enumerable.Range(0, profiles.Length) from b in Enumerable.Range(0, profiles.Length) where a != b select (a, b)];
var table = new Standings(profiles.Length);
Parallel.For(0, count, i =>
{
    (int lower, int upper) = pairs[i % pairs.Length];
    table.Add(lower, upper, new Duel(ByRules(profiles[lower], profiles[upper]), ByRules(profiles[upper], profiles[lower]), profiles[lower].towerLevel, profiles[upper].towerLevel, i));
});
var careless = new Standings(profiles.Length);
Parallel.For(0, profiles.Length * 40, i =>
{
    careless.Add(i % profiles.Length, -1, AgainstCareless(profiles[i % profiles.Length], i));
});

Console.WriteLine("profile  trophies   won  against the careless");
for (int i = 0; i < profiles.Length; i++)
    Console.WriteLine($"{profiles[i].type,-8} {profiles[i].trophy,8} {table.WinRate(i),5:P0} {1 - careless.WinRate(i),21:P0}");
Console.WriteLine(table);
Console.WriteLine("the careless: " + careless);

// People of as many trophies hold decks like those of the other profiles.
static Duel AgainstCareless(NPCReference profile, int seed)
{
    NPCReference[] likely = [.. GameData.Standard.Opponents.Where(npc => npc.type < NPC.AI1 && npc.towerLevel == profile.towerLevel)];
    NPCReference player = likely[seed / 12 % likely.Length];
    return new((battle, team, luck) => new Careless(battle, team, luck, CardsOf(player)), ByRules(profile, player), profile.towerLevel, profile.towerLevel, seed);
}

static IReadOnlyList<PlayerCard> CardsOf(NPCReference profile) => PredefinedDeckReference.Get(profile.predefinedDeck)!.cardList;
static Duel.Seat ByRules(NPCReference self, NPCReference other) =>
    (battle, team, seed) => Opponents.For(battle, self, CardsOf(other), team: team, seed: seed);
