namespace Wadi.Rules;

public partial class BaseBuilding
{
    public override void BuildObjectData()
    {
        base.BuildObjectData();
        ObjectData data = objData;
        data.SetFloat(51, _cachedFloatHitPoint);
        data.SetFloat(52, _buildingFloatHitPoint);
        data.SetFloat(53, _buildingStart.X);
        data.SetFloat(54, _buildingStart.Y);
        data.SetBool(55, _isHealthReducingBuilding);
    }

    public override void SetSavedData(ObjectData data)
    {
        base.SetSavedData(data);
        _cachedFloatHitPoint = data.GetFloat(51);
        _buildingFloatHitPoint = data.GetFloat(52);
        _isHealthReducingBuilding = data.GetBool(55);
    }

    public override void AddTo(ref StateHash hash)
    {
        base.AddTo(ref hash);
        hash.Add(_buildingFloatHitPoint);
        hash.Add(_buildingStart);
    }
}
