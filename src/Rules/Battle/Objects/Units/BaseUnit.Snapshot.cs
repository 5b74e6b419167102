namespace Wadi.Rules;

public partial class BaseUnit
{
    protected override void SaveOrRestoreState(StateSerializer serializer)
    {
        base.SaveOrRestoreState(serializer);
        serializer.SaveOrRestoreInt(51, ref _attemptsToReachNode);
        serializer.SaveOrRestoreInt(52, ref currentNodeIndex);
        serializer.SaveOrRestoreBool(53, ref _mustMoveCardUnitToOwnRiverbank);
        serializer.SaveOrRestoreBool(54, ref _mustMoveSpawnedUnitToOwnRiverbank);
        serializer.SaveOrRestoreTile(55, 56, ref currentTargetNode);
        serializer.SaveOrRestoreTile(57, 58, ref _lastNodeWalkedTowards);
        serializer.SaveOrRestoreClientSpecificFloat(59, ref currentMoveAngle);
        serializer.SaveOrRestorePosition(60, 61, ref _positionAtLastProgress);
        serializer.SaveOrRestoreInt(62, ref _stepsWithoutProgress);
        serializer.SaveOrRestoreTile(71, 72, ref currentStandingTile);
        serializer.SaveOrRestoreTileList(73, movePath);
    }
}
