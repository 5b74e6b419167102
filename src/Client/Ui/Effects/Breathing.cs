using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>While it is on, its object grows and shrinks a little, as something does that waits to be tapped.</summary>
public sealed class Breathing : Component
{
    private const float Breath = 1.6f, Growth = 1.04f;

    private Tween? _breath;

    /// <summary>Seconds after which it begins: neighbours look better out of step.</summary>
    public float Delay { get; init; }

    protected override void OnEnabled() =>
        _breath = Object.ScaleTo(Growth, Breath / 2).With(Ease.InOutSine).ThereAndBack().Repeat().After(Delay);

    protected override void OnDisabled()
    {
        _breath?.Stop();
        Object.Scale = 1;
    }
}
