namespace Wadi.Rules;

/// <summary>A spell on the field. It has no body, and nothing can be done to it.</summary>
public abstract class BaseSpell : BaseObject
{
    public override bool IsSpell() => true;
    public override bool IsFindTarget() => false;
}
