using BenchmarkDotNet.Attributes;
using Wadi.Rules;

/// <summary>All tables, from their files to rows that can be looked up.</summary>
[MemoryDiagnoser, ShortRunJob]
public class DataBenchmarks
{
    private readonly DataFiles _files = DataFiles.Packaged;

    [Benchmark]
    public GameData FullLoad() => new(_files);

    [Benchmark]
    public BaseUnitLevelReference? LookUp() => BaseUnitLevelReference.Get(UnitType.IceGolemite, 9);

    [Benchmark]
    public float Constant() => GameConstants.MAX_ELIXIR;
}
