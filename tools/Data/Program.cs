using Wadi.Data;
using Wadi.Engine;

// Checks the game's tables and packs them as players download them, into out/Data.zip:
//   dotnet run --project tools/Data
// After a change in balance/Strength.csv or TowerLevel.csv, reckon the levels anew first:
//   dotnet run --project tools/Data -- levels
// To see what each card is worth and what beats it:
//   dotnet run --project tools/Data -- cards
string folder = Path.Combine(Assets.FindContent(), "tables");
var tables = new Tables(folder);
switch (args)
{
    case []:
        return tables.CheckAndPack(Path.Combine(folder, "../../out/Data.zip"));
    case ["levels"]:
        tables.WriteLevels();
        return 0;
    case ["cards"]:
        tables.PrintCards();
        return 0;
    default:
        Console.Error.WriteLine("Say nothing, 'levels' or 'cards'.");
        return 2;
}
