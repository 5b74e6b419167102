using Wadi.Data;
using Wadi.Engine;
using Wadi.Rules;

// Checks the game's tables and packs them as players download them:
//   dotnet run --project tools/Data
// After a change in balance/Strength.csv or TowerLevel.csv, first reckon the levels anew:
//   dotnet run --project tools/Data -- levels
string folder = Path.Combine(Assets.FindContent(), "tables");
if (args is ["levels"])
{
    var files = new DataFiles([], folder);
    var data = new GameData(files, null, static _ => { });
    foreach ((string name, string text) in LevelTables.Generate(data, new TableReader(files, static fault => Console.WriteLine(fault)).Rows(LevelTables.Source, 15).Select(Strength.Read)))
        File.WriteAllText(Path.Combine(folder, name), text);
}
return 0;
