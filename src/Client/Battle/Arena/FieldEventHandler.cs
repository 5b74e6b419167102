using System.Numerics;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>
/// Shows those notices of a battle that appear on the field itself. They work without the battle screen's interface, as in the battle
/// sandbox.
/// </summary>
public class FieldEventHandler(FightField field) : BattleUIEvents
{
    public override void ShowDeployTimer(float seconds, Vector2 at) => DeployTimer.Show(field, seconds, at);
}
