namespace Wadi.Rules;

public partial class BaseUnit
{
    protected override void VisitSlots(StateSerializer serializer)
    {
        base.VisitSlots(serializer);
        serializer.Int(51, ref _attemptsToReachNode);
        serializer.Int(52, ref currentNodeIndex);
        serializer.Bool(53, ref _shouldCheckForRiver);
        serializer.Bool(54, ref _checkSpawnOnRiver);
        serializer.Tile(55, 56, ref currentTargetNode);
        serializer.Tile(57, 58, ref _nextNode);
        serializer.LocalFloat(59, ref currentMoveAngle);
        serializer.Position(60, 61, ref _lastProgressPosition);
        serializer.Int(62, ref _stepsWithoutProgress);
        serializer.Tile(71, 72, ref currentStandingTile);
        serializer.Tiles(73, movePath);
    }
}
