using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Home;

// How cards of the deck move while one of them has to make room.
public sealed partial class CardPrefab
{
    private static readonly Vector3 scaleUpValue = new(1.2f, 1.2f, 1), shakeRotation = new(0, 0, 2);

    private Tween? shakeRotationTweener, _scaling;

    public void ScaleUp(float duration) => Scale(scaleUpValue, duration);
    public void ScaleDown(float duration) => Scale(Vector3.One, duration);

    /// <summary>Until it is reset.</summary>
    public void ShakeRotation(float duration)
    {
        shakeRotationTweener?.Stop();
        // Neighbours lean towards each other.
        Vector3 lean = Object.Index % 2 == 0 ? shakeRotation : -shakeRotation;
        Object.LocalAngles = lean;
        shakeRotationTweener = Application.Tweens.Number(Object, lean.Z, -lean.Z, duration, angle => Object.LocalAngles = new(0, 0, angle)).ThereAndBack().Repeat();
    }

    public void ResetRotation()
    {
        shakeRotationTweener?.Stop();
        _scaling?.Stop();
        (Object.LocalScale, Object.LocalRotation) = (Vector3.One, Quaternion.Identity);
    }

    private void Scale(Vector3 to, float duration)
    {
        _scaling?.Stop();
        _scaling = Object.ScaleTo(to, duration);
    }
}
