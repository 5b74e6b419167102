namespace Wadi.Rules;

public partial class BaseBuilding
{
    protected override void SaveOrRestoreState(StateSerializer serializer)
    {
        base.SaveOrRestoreState(serializer);
        serializer.SaveOrRestoreFloat(51, ref _wholeHitPointsAfterDecay);
        serializer.SaveOrRestoreFloat(52, ref _exactHitPointsAfterDecay);
        serializer.SaveOrRestorePosition(53, 54, ref _placementPosition);
        serializer.SaveOrRestoreBool(55, ref _losesHitPointsWithTime);
    }
}
