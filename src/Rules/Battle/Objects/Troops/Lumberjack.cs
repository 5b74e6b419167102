namespace Wadi.Rules;

/// <summary>Drops his bottle when he dies. It breaks a moment later, and what was in it hastens his side.</summary>
public sealed class Lumberjack : BaseUnit
{
    private const float deployRageTime = 0.5f;

    public override void ObjectDieEvent(bool isForce)
    {
        ShowSandClock(deployRageTime);
        Release(1, currentPosition);
    }
}
