namespace Wadi.Rules;

/// <summary>Hurts everybody who stands there when it falls, and stuns them for a moment.</summary>
public sealed class Zap : BaseSpell
{
    /// <summary>Steps that it stays after it has done its work.</summary>
    private const int DestroyFrame = 10;

    protected override void Cast()
    {
        StartShootingInstantSpell(dropPoint);
        int end = ConvertTimeToFrame(unitReference.buffTime, true);
        foreach (BaseObject enemy in FindReached())
        {
            if (enemy.CanReceiveDamage())
                battle.Fight.DealDamageTo(enemy, objectData.areaDamage, objectData.crownTowerDamage, false, objectTestName);
            enemy.StartFreezeObject(end);
        }
    }

    public override void DoUpdate()
    {
        if (battle.frameNumber >= deployFrame + DestroyFrame) DestroyObject();
    }
}
