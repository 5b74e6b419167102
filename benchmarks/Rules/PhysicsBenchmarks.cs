using BenchmarkDotNet.Attributes;
using Wadi.Rules;
using Wadi.Rules.Tests;

/// <summary>Measures the physics of an arena with 80 walking troops and 8 buildings.</summary>
[MemoryDiagnoser, ShortRunJob]
public class PhysicsBenchmarks
{
    private readonly TestArena _arena = CrowdSimulation.CreateArena();
    private readonly ObjectData[] _savedWalkers = [.. Enumerable.Range(0, 88).Select(static _ => new ObjectData(BaseShape.maxData))];

    [Benchmark]
    public void Step()
    {
        _arena.battle.frameNumber++;
        foreach (Walker walker in _arena.walkers) walker.DoUpdate();
        _arena.battle.Physics.PhysicsUpdate();
    }

    [Benchmark]
    public void SaveWalkers()
    {
        for (int i = 0; i < _savedWalkers.Length; i++) _arena.walkers[i].GetSaveObjectData(_savedWalkers[i]);
    }
}
