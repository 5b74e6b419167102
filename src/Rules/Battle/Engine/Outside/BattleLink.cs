using System.Numerics;

namespace Wadi.Rules;

/// <summary>A battle's line to the battle server. Only battles that are played through it have one.</summary>
public abstract class BattleLink
{
    /// <summary>Commands missed in a pause are on their way; until then late ones wait for them.</summary>
    public virtual bool isGetMinimizeData => false;

    /// <summary>The server has said that the battle is over.</summary>
    public virtual bool GotBattleEnd => false;

    /// <summary>The name of the battle on the server.</summary>
    public virtual string GetBattleId() => "";

    /// <summary>Asks the server for a release. The troops come when its answer does.</summary>
    public abstract void SendRelease(CardType card, Vector2 at);

    public abstract void HandleConnectionLost(int errorCode, string extraLog);
}
