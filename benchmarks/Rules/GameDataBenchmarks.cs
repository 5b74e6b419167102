using BenchmarkDotNet.Attributes;
using Wadi.Rules;

/// <summary>Measures how long it takes to load all tables from their files, and to look up a row or a constant.</summary>
[MemoryDiagnoser, ShortRunJob]
public class GameDataBenchmarks
{
    private readonly TableFiles _files = TableFiles.Installed;

    [Benchmark]
    public GameData LoadAllTables() => new(_files);

    [Benchmark]
    public BaseUnitLevelReference? FindUnitLevelRow() => BaseUnitLevelReference.Get(UnitType.IceGolemite, 9);

    [Benchmark]
    public float ReadGameConstant() => GameConstants.MAX_ELIXIR;
}
