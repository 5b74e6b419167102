using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Component that makes its object float up and down around its position.</summary>
public sealed class FloatingAnimation : Component
{
    private const float PeriodSeconds = 4, FloatHeight = 5;

    private Tween? _floatTween;
    private float _startY;

    protected override void OnEnabled()
    {
        _startY = Object.At.Y;
        Object.At = Object.At with { Y = _startY - FloatHeight };
        _floatTween = Object.MoveYTo(_startY + FloatHeight, PeriodSeconds / 2).WithEasing(Ease.InOutSine).PlayBackAndForth().RepeatForever();
    }

    protected override void OnDisabled()
    {
        _floatTween?.Stop();
        Object.At = Object.At with { Y = _startY };
    }
}
