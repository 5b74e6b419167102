namespace Wadi.Rules;

/// <summary>A card object on the field: troop, building, tower or spell.</summary>
public abstract class BaseObject : BaseShape
{
    public int GetObjectIndex() => objectIndex;
    public bool IsPlayerTeam() => objectTeam == ObjectTeam.PlayerTeam;
    public override bool IsDie() => isDie;

    /// <summary>A tower, which ends the battle or a part of it when it falls.</summary>
    public virtual bool IsHardTarget() => false;
}
