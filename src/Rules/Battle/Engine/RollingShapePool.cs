namespace Wadi.Rules;

/// <summary>
/// Rolling logs and balls of one battle.
/// When a body has reached the end of its path, it is kept and used for a later one, to avoid memory allocations.
/// </summary>
internal sealed class RollingShapePool(Battle battle)
{
    private readonly List<RollingShape> _unusedShapes = [];

    public List<RollingShape> ActiveShapes { get; } = [];

    public static RollingShape CreateRollingShape(UnitType firedBy) => firedBy == UnitType.TheLog ? new TheLogShape() : new BowlerBulletShape();

    public RollingShape Add(in RollParameters roll)
    {
        RollingShape shape = TakeUnusedShape(roll.parentType == UnitType.TheLog) ?? CreateRollingShape(roll.parentType);
        shape.InitRollingShape(roll);
        ActiveShapes.Add(shape);
        return shape;
    }

    public void DoUpdate()
    {
        for (int i = ActiveShapes.Count - 1; i >= 0; i--)
            if (!ActiveShapes[i].ShouldDestroy()) ActiveShapes[i].DoUpdate();
    }

    public void RemoveFinishedShapes()
    {
        for (int i = ActiveShapes.Count - 1; i >= 0; i--)
        {
            RollingShape shape = ActiveShapes[i];
            if (!shape.ShouldDestroy()) continue;
            shape.DestroyColldingShape();
            ActiveShapes.RemoveAt(i);
            // If the battle records text logs of its objects, it still needs the text log of this body. The body can then not be reused.
            if (!battle.areObjectLogsRecorded) _unusedShapes.Add(shape);
        }
    }

    private RollingShape? TakeUnusedShape(bool isLog)
    {
        for (int i = 0; i < _unusedShapes.Count; i++)
        {
            RollingShape shape = _unusedShapes[i];
            if (shape.IsTheLogShape() != isLog) continue;
            _unusedShapes.RemoveAt(i);
            return shape;
        }
        return null;
    }
}
