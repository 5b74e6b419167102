using System.Numerics;

namespace Wadi.Rules;

/// <summary>What a search remembers of a tile.</summary>
public struct TileNode
{
    /// <summary>The cost of the best way found so far.</summary>
    public float pathDistance;

    /// <summary>The tile from which that way comes, -1 at the start.</summary>
    public int parentIndex;
    public bool visited;
    public bool closed;
}

/// <summary>What the search has to know of who will walk.</summary>
public readonly record struct PathCondition(ObjectTeam team)
{
    /// <summary>Water costs as little as normal ground.</summary>
    public bool isJumpUnit { get; init; }

    /// <summary>Buildings and normal ground cost nothing, roads a little.</summary>
    public bool isUnitSwimming { get; init; }

    /// <summary>With a reach, any tile nearer than this to <see cref="targetTile"/> will do as a goal.</summary>
    public float attackRange { get; init; }
    public Vector2 targetTile { get; init; }

    // The part of the grid that may be entered.
    public int minX { get; init; }
    public int maxX { get; init; } = MapManager.mapTilesX - 1;
    public int minY { get; init; }
    public int maxY { get; init; } = MapManager.mapTilesY - 1;
}

/// <summary>
/// Finds the cheapest way over the grid, to all eight neighbours. The order in which tiles are tried decides between
/// ways of equal cost; for the top side everything is turned half round, so that both sides find mirrored ways.
/// </summary>
public sealed class DijkstraFinding(FloorMap searchFloorMap)
{
    private const int Columns = MapManager.mapTilesX, Tiles = Columns * MapManager.mapTilesY;

    /// <summary>The neighbours clockwise from straight up.</summary>
    internal static readonly (int X, int Y)[] Around = [(0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0), (-1, 1)];
    private static readonly float Diagonal = MathF.Sqrt(2);

    private readonly TileNode[] _nodes = new TileNode[Tiles];
    private readonly Heap _openList = new(Tiles);
    private readonly float[] _costs = new float[(int)NodeWeight.River + 1];

    /// <summary>Puts the tiles from the start to the goal into the list; leaves it empty when there is no way.</summary>
    public void ComputePaths(Node start, Node goal, in PathCondition condition, List<Node> path)
    {
        path.Clear();
        if (!FloorMap.IsValid(start.xPos, start.yPos)) return;
        Array.Clear(_nodes);
        _openList.Clear();
        SetCosts(condition);
        for (int at = Search(start, goal, condition); at >= 0; at = _nodes[at].parentIndex) path.Add(new(at % Columns, at / Columns));
        path.Reverse();
    }

    /// <summary>Gives the index of the goal reached, or -1.</summary>
    private int Search(Node start, Node goal, in PathCondition condition)
    {
        int sign = condition.team == ObjectTeam.PlayerTeam ? 1 : -1;
        int first = start.xPos + start.yPos * Columns;
        _nodes[first] = new() { parentIndex = -1, visited = true };
        _openList.Insert(first, 0);
        ReadOnlySpan<int> weights = searchFloorMap.Weights;
        while (!_openList.IsEmpty())
        {
            int current = _openList.Pop();
            _nodes[current].closed = true;
            float distance = _nodes[current].pathDistance;
            int x = current % Columns, y = current / Columns;
            if (IsTargetNode(x, y, goal, condition)) return current;

            for (int i = 0; i < Around.Length; i++)
            {
                int nextX = x + Around[i].X * sign, nextY = y + Around[i].Y * sign;
                if (nextX < condition.minX || nextX > condition.maxX || nextY < condition.minY || nextY > condition.maxY) continue;
                int next = nextX + nextY * Columns;
                ref TileNode node = ref _nodes[next];
                if (node.closed) continue;
                float cost = distance + ((i % 2 == 0 ? 1 : Diagonal) + _costs[weights[next]]);
                if (node.visited && !(cost < node.pathDistance)) continue;
                bool isNew = !node.visited;
                node = new() { parentIndex = current, pathDistance = cost, visited = true };
                if (isNew) _openList.Insert(next, cost);
                else _openList.HeapIncreaseDecreaseKey(next, cost);
            }
        }
        return -1;
    }

    private static bool IsTargetNode(int x, int y, Node goal, in PathCondition condition)
    {
        if (x == goal.xPos && y == goal.yPos) return true;
        if (!(condition.attackRange > 0)) return false;
        float wayX = x - condition.targetTile.X, wayY = y - condition.targetTile.Y;
        return MathF.Sqrt(wayX * wayX + wayY * wayY) < condition.attackRange;
    }

    /// <summary>What each weight costs the one who walks.</summary>
    private void SetCosts(in PathCondition condition)
    {
        for (int weight = 0; weight < _costs.Length; weight++) _costs[weight] = weight;
        if (condition.isJumpUnit) _costs[(int)NodeWeight.River] = 1;
        if (condition.isUnitSwimming)
        {
            _costs[(int)NodeWeight.Road] = 1;
            _costs[(int)NodeWeight.Normal] = _costs[(int)NodeWeight.Building] = _costs[(int)NodeWeight.HardTarget] = 0;
        }
    }
}
