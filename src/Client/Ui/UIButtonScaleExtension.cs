using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Makes a button smaller while it is pressed and lets it spring back a little beyond its size.</summary>
public sealed class UIButtonScaleExtension : Component, ITouched
{
    /// <summary>What is scaled; the component's own object unless given.</summary>
    public SceneObject? tweenTarget;

    /// <summary>Sizes while pressed, and when let go with the pointer still over it, as shares of the normal one.</summary>
    public Vector3 pressed = new(0.9f, 0.9f, 1), hover = Vector3.One;

    /// <summary>Seconds either way.</summary>
    public float duration = 0.1f;

    public Curve animationCurveBounce = new(new(0, 0, 0, 1), new(0.85f, 1.4f), new(1, 1, 1));
    public Curve animationCurveLinear = Curve.Linear;

    private Vector3 mScale;
    private bool mStarted;
    private Tween? _tween;

    public void OnPress(bool isPressed)
    {
        if (!IsActive) return;
        Start();
        Vector3 goal = mScale;
        if (isPressed) goal *= pressed;
        else if (Application.Input.IsHovered(Object)) goal *= hover;
        _tween?.Stop();
        _tween = tweenTarget!.ScaleTo(goal, duration).With(isPressed ? animationCurveLinear : animationCurveBounce).Unscaled();
    }

    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();
    protected override void OnStarted() => Start();

    protected override void OnDisabled()
    {
        if (_tween == null) return;
        _tween.Stop();
        _tween = null;
        tweenTarget!.LocalScale = mScale;
    }

    private void Start()
    {
        if (mStarted) return;
        mStarted = true;
        tweenTarget ??= Object;
        if (mScale == Vector3.Zero) mScale = tweenTarget.LocalScale;
    }
}
