using Wadi.Rules;

// Finds the ways from every tile to the towers, for content/tables/TowerPaths.csv.
// To be run again when the tile map or the towers' places or sizes change:
//   dotnet run --project tools/Paths
PathFinder finder = new Battle().PathFinder;
TowerPlace.BlockAll(finder);
string file = GameMap.PathOf("TowerPaths.csv");
File.WriteAllText(file, TowerPaths.Bake(finder).ToString());
Console.WriteLine($"{file}: {new FileInfo(file).Length / 1024} KB");
