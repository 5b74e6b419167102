using System.Numerics;

namespace Wadi.Engine;

/// <summary>Shows which part of a scroll view is seen, and can be dragged. It lies along its longer side and hides when all is seen.</summary>
public sealed class ScrollBar : Widget, IDraggable
{
    private const float ShortestKnob = 24, FadeTime = 0.25f;

    private Seen _seen = new(0, 1, 1);

    /// <summary>A child of the bar, as wide as it and as long as the part that is seen.</summary>
    public required Widget Knob { get; init; }

    /// <summary>Appears only when the view is held or moves.</summary>
    public bool OnlyWhileMoving { get; set; }

    internal ScrollView? View { get; set; }

    private bool IsUpright => Height >= Width;
    private float Length => Math.Max(Width, Height);

    internal void Show(Seen part)
    {
        _seen = part;
        // Beyond an end the knob is squeezed against it.
        float from = Math.Clamp(part.From, 0, 1), to = Math.Clamp(part.From + part.Size, 0, 1);
        float length = Math.Clamp((to - from) * Length, Math.Min(ShortestKnob, Length), Length), middle = (from + to) / 2 * Length;
        middle = Math.Clamp(middle, length / 2, Length - length / 2);
        Rect area = Area;
        (Knob.Pivot, Knob.Size) = (Pivot.Center, IsUpright ? new(Width, length) : new(length, Height));
        Knob.At = IsUpright ? new(area.Middle.X, area.Y + middle) : new(area.X + middle, area.Middle.Y);
    }

    public bool OnDragStart(Touch touch) => View != null;
    public void OnDragEnd(Touch touch) => View?.KeepWithinBounds(atOnce: true);

    public void OnDrag(Touch touch, Vector2 delta)
    {
        if (View is not { } view) return;
        Vector2 way = touch.ToSpace(delta, Object);
        float step = (IsUpright ? way.Y : way.X) / Length;
        step = Math.Clamp(step, -_seen.From, Math.Max(-_seen.From, 1 - _seen.Size - _seen.From)) * _seen.Whole;
        view.MoveBy(IsUpright ? new(0, -step) : new(-step, 0));
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Object.GetOrAdd<TouchBox>();
        Alpha = Goal;
    }

    protected override void OnUpdated()
    {
        float way = Goal - Alpha, step = Clock.UnscaledDelta / FadeTime;
        if (way != 0) Alpha += Math.Clamp(way, -step, step);
    }

    private float Goal => _seen.Size >= 0.999f || OnlyWhileMoving && View is not { IsMoving: true } ? 0 : 1;
}
