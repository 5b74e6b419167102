using System.Numerics;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>What a battle tells of things on the field itself, whatever stands round it.</summary>
public class FieldNotices(FightField field) : BattleNotices
{
    public override void ShowDeployTimer(float seconds, Vector2 at) => DeployTimer.Show(field, seconds, at);
}
