using System.Numerics;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>
/// Handles those events of a battle that are shown on the field itself.
/// It works without the battle screen's interface, as in the battle sandbox.
/// </summary>
public class FieldEventHandler(FightField field) : BattleUIEventHandler
{
    public override void ShowDeployTimer(float seconds, Vector2 at) => DeployTimer.Show(field, seconds, at);
}
