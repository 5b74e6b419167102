using System.Numerics;
using BenchmarkDotNet.Attributes;
using Wadi.Rules;

/// <summary>Measures path finding in an arena with a few buildings.</summary>
[MemoryDiagnoser, ShortRunJob]
public class PathFinderBenchmarks : IPathRequester
{
    private readonly PathFinder _pathFinder = new Battle().PathFinder;

    public PathFinderBenchmarks()
    {
        _pathFinder.SetBuildingBlock(5, 49, 4, 4, true);
        _pathFinder.SetBuildingBlock(27, 49, 4, 4, true);
        _pathFinder.SetBuildingBlock(15, 55, 6, 6, true);
        _pathFinder.SetBuildingBlock(12, 36, 4, 4, false);
    }

    /// <summary>
    /// Searches a path from behind the player's own king tower to the far corner, so that the search visits nearly every tile.
    /// </summary>
    [Benchmark]
    public void FindPathAcrossMap() => _pathFinder.GetPath(this, 2, 1, new(33, 62));

    [Benchmark]
    public void FindPathToNextBridge() => _pathFinder.GetPath(this, 14, 18, new(7, 31));

    [Benchmark]
    public Node FindTileForNewUnit() => _pathFinder.GetClosestTileAbleToReleaseUnit(new Vector2(20, 31), 3, false, true);

    public bool IsDie() => false;
    public bool IsJumpUnit() => false;
    public bool IsSwimming() => false;
    public bool IsPlayerTeam() => true;
    public bool IsTargetNull() => true;
    public bool IsTargetingBuilding() => false;
    public float GetAttackRange() => 0;
    public Vector2 GetTargetStandingTile() => default;
    public void SetPath(List<Node> mPath) { }
}
