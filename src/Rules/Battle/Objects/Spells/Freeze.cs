namespace Wadi.Rules;

/// <summary>Freezes everybody who stands there when it falls. Who comes later walks on.</summary>
public sealed class Freeze : BaseSpell
{
    protected override void Cast()
    {
        StartShootingInstantSpell(dropPoint);
        foreach (BaseObject enemy in FindReached()) enemy.StartFreezeObject(endSpellFrame);
    }
}
