namespace Wadi.Rules;

public partial class BaseBuilding
{
    protected override void VisitSlots(Slots slots)
    {
        base.VisitSlots(slots);
        slots.Float(51, ref _cachedFloatHitPoint);
        slots.Float(52, ref _buildingFloatHitPoint);
        slots.Place(53, 54, ref _buildingStart);
        slots.Bool(55, ref _isHealthReducingBuilding);
    }
}
