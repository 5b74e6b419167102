using Wadi.Client.Base;

namespace Wadi.Client.Battles;

/// <summary>The screen of a battle or a replay. So far nobody can get there.</summary>
public sealed class FightScreen : BaseScreen
{
    public bool IsReplay() => false;

    /// <summary>The number of the running battle at its server; empty without one.</summary>
    public string GetBattleId() => "";

    /// <summary>Asks whether to leave a replay.</summary>
    public void EventBackToGameScreen() { }
}
