using Wadi.Duels;
using Wadi.Rules;

// Lets the opponents that play by rules fight each other without a window:
//   dotnet run -c Release --project tools/Duels -- 1000
// Each profile also meets somebody who plays its own deck without much thought.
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
Parallel.For(0, profiles.Length * 20, i =>
{
    NPCReference profile = profiles[i % profiles.Length];
    Duel.Seat player = (battle, team, seed) => new Careless(battle, team, seed, CardsOf(profile));
    careless.Add(i % profiles.Length, -1, new Duel(player, ByRules(profile, profile), profile.towerLevel, profile.towerLevel, i));
});

Console.WriteLine("profile  trophies   won  against the careless");
for (int i = 0; i < profiles.Length; i++)
    Console.WriteLine($"{profiles[i].type,-8} {profiles[i].trophy,8} {table.WinRate(i),5:P0} {1 - careless.WinRate(i),21:P0}");
Console.WriteLine(table);
Console.WriteLine("the careless: " + careless);

static IReadOnlyList<PlayerCard> CardsOf(NPCReference profile) => PredefinedDeckReference.Get(profile.predefinedDeck)!.cardList;
static Duel.Seat ByRules(NPCReference self, NPCReference other) =>
    (battle, team, seed) => Opponents.For(battle, self, CardsOf(other), team: team, seed: seed);
