using System.Numerics;

namespace Wadi.Engine;

/// <summary>Shakes the camera of its object. The same seed shakes the same way, whatever the frames are.</summary>
public sealed class CameraShake : Component
{
    // Swings a second, sideways and upwards: no simple ratio, so that the way never closes.
    private static readonly Vector2 Pace = new(11.3f, 14.1f);

    private float _strength, _duration, _time;
    private Vector2 _phase;

    public bool IsShaking => _time < _duration;

    /// <summary>Begins anew, also while it shakes.</summary>
    /// <param name="strength">How far it is thrown at first, in world units.</param>
    /// <param name="seconds">Until it has faded out.</param>
    public void Shake(float strength, float seconds, int seed = 0)
    {
        (_strength, _duration, _time) = (strength, seconds, 0);
        // Two unlike numbers from one seed, by steps of the golden ratio.
        _phase = new Vector2(seed * 0.618034f % 1, seed * 0.754878f % 1) * MathF.Tau;
        Show();
    }

    protected override void OnLateUpdated()
    {
        if (!IsShaking) return;
        _time += Clock.Delta;
        Show();
    }

    protected override void OnDisabled()
    {
        _duration = 0;
        Show();
    }

    private void Show()
    {
        if (Get<Camera>() is not { } camera) return;
        if (!IsShaking)
        {
            camera.Offset = default;
            return;
        }
        float rest = 1 - _time / _duration;
        Vector2 angle = Pace * (_time * MathF.Tau) + _phase;
        Vector2 swing = new(MathF.Sin(angle.X) + MathF.Sin(angle.X * 0.43f), MathF.Sin(angle.Y) + MathF.Sin(angle.Y * 0.37f));
        camera.Offset = swing * (_strength * rest * rest / 2);
    }
}
