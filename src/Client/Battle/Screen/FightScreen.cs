using Wadi.Engine;

namespace Wadi.Client;

/// <summary>The screen of a battle or a replay. So far nobody can get there.</summary>
public sealed class FightScreen : BaseScreen
{
    /// <summary>On the camera that looks at the field.</summary>
    public CameraShake? cameraShake { get; set; }

    public bool IsReplay() => false;

    /// <summary>The number of the running battle at its server; empty without one.</summary>
    public string GetBattleId() => "";

    /// <summary>Asks whether to leave a replay.</summary>
    public void EventBackToGameScreen() { }

    public void ShakeCamera() => cameraShake?.Shake(12, 0.5f);
}
