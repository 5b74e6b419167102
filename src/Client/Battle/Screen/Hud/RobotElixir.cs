using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>
/// Writes into its object's label how much elixir an opponent by rules has, its hand and its next card. Only for builds
/// under development.
/// </summary>
public sealed class RobotElixir(FightUIManager manager) : Component
{
    /// <summary>A development build, unless somebody wants to see it anyway.</summary>
    public bool IsShown { get; init; } = ServerConfig.IsDev();

    protected override void OnStarted() => Object.Active = IsShown;
    protected override void OnUpdated() => Get<Label>()!.Text = (manager.fightScreen.battle.Opponent as AIManager)?.ToString() ?? "";
}
