using System.Numerics;

namespace Wadi.Engine;

/// <summary>A tap trigger that gives way under the finger and springs back.</summary>
public class Button : TapTrigger
{
    private const float PressTime = 0.06f, ReleaseTime = 0.12f;

    /// <summary>Where it belongs, while it is pressed or on its way back.</summary>
    private Vector3? _normal;
    private Tween? _tween;

    /// <summary>Its size under the finger, as a share of the normal one.</summary>
    public float PressedScale { get; set; } = 0.94f;

    /// <summary>Greys it out. Only a look: it still acts, and its handler decides what to say.</summary>
    public bool LooksDisabled
    {
        get;
        set
        {
            field = value;
            // In a template it may not know its object yet.
            if (HasObject) Object.Grey = value;
        }
    }

    public override void OnPress(bool isPressed)
    {
        if (IsActive && isPressed) ScaleTo(PressedScale, PressTime).With(Ease.OutQuad);
        else if (IsActive) ScaleTo(1, ReleaseTime).With(Ease.OutBack).OnDone(() => _normal = null);
        base.OnPress(isPressed);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (LooksDisabled) Object.Grey = true;
    }

    private Tween ScaleTo(float scale, float seconds)
    {
        _tween?.Stop();
        _normal ??= Object.LocalScale;
        return _tween = Object.ScaleTo(_normal.Value * new Vector3(scale, scale, 1), seconds).Unscaled();
    }

    protected override void OnDisabled()
    {
        if (_normal is not { } normal) return;
        _tween?.Stop();
        _normal = null;
        Object.LocalScale = normal;
    }
}
