namespace Wadi.Rules;

public partial class BaseBuilding
{
    protected override void VisitSlots(StateSerializer serializer)
    {
        base.VisitSlots(serializer);
        serializer.Float(51, ref _wholeHitPoints);
        serializer.Float(52, ref _exactHitPoints);
        serializer.Position(53, 54, ref _placementPosition);
        serializer.Bool(55, ref _losesHitPointsWithTime);
    }
}
