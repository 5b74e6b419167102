namespace Wadi.Rules;

/// <summary>Spells that last on objects. There are none yet; this is their moment in the step.</summary>
public sealed class SpellBuffManager
{
    public void DoUpdate() { }
}
