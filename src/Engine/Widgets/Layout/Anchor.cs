using System.Numerics;

namespace Wadi.Engine;

/// <summary>A place along another rectangle's side: a share of its length from the left or from below, and so many units on: <c>(1, -20)</c>.</summary>
public readonly record struct Edge(float Share, float Units)
{
    public static implicit operator Edge((float Share, float Units) edge) => new(edge.Share, edge.Units);

    /// <summary>The same seen from the other end.</summary>
    public Edge Turned => new(1 - Share, -Units);

    internal float Along(float from, float length) => from + length * Share + Units;
}

/// <summary>
/// Ties the edges of its widget to another rectangle. Two opposite edges stretch the widget, one alone moves it, and an
/// axis without any is left as it is. It holds whenever it is switched on, the other rectangle or the screen changes
/// its size, or it is told to.
/// </summary>
public sealed class Anchor : Layout, IMirrored
{
    private Component? _to;

    /// <summary>A widget, a panel that clips, or whatever has widgets below it; the screen unless given.</summary>
    public Component? To
    {
        get => _to;
        set
        {
            if (IsActive) Listen(false);
            _to = value;
            if (IsActive) Listen(true);
        }
    }

    public Edge? Left { get; set; }
    public Edge? Right { get; set; }
    public Edge? Bottom { get; set; }
    public Edge? Top { get; set; }

    /// <summary>Holds in every frame, for what is tied to something that moves.</summary>
    public bool IsFollowing { get; set; }

    public void Mirror() => (Left, Right) = (Right?.Turned, Left?.Turned);

    private protected override int Turn => 2000 + Level;

    protected override void OnEnabled()
    {
        Application.Screen.Resized += RepositionSoon;
        Listen(true);
        RepositionSoon();
    }

    protected override void OnDisabled()
    {
        Application.Screen.Resized -= RepositionSoon;
        Listen(false);
    }

    protected override void OnLateUpdated()
    {
        if (IsFollowing) RepositionSoon();
    }

    private void Listen(bool on)
    {
        if (_to is not Widget widget) return;
        if (on) widget.Resized += RepositionSoon;
        else widget.Resized -= RepositionSoon;
    }

    protected override void Arrange()
    {
        if (Get<Widget>() is not { } widget || FindTarget() is not { } target) return;
        Vector2 scale = new(Math.Abs(Object.LocalScale.X), Math.Abs(Object.LocalScale.Y));
        if (scale.X == 0 || scale.Y == 0) return;
        Vector2 size = widget.Size, at = Object.At, pivot = widget.Pivot.Offset();
        Fit(Left, Right, target.X, target.Width, scale.X, pivot.X, ref size.X, ref at.X);
        Fit(Bottom, Top, target.Y, target.Height, scale.Y, pivot.Y, ref size.Y, ref at.Y);
        widget.Size = size;
        Object.At = at;
    }

    private static void Fit(Edge? low, Edge? high, float from, float length, float scale, float pivot, ref float size, ref float at)
    {
        if (low == null && high == null) return;
        float start = low?.Along(from, length) ?? 0, end = high?.Along(from, length) ?? 0;
        if (low != null && high != null) size = Math.Max(0, end - start) / scale;
        else if (low == null) start = end - size * scale;
        at = start + pivot * size * scale;
    }

    /// <summary>The rectangle to hold to, in the space of the object's parent.</summary>
    private Rect? FindTarget()
    {
        SceneObject? space = Object.Parent;
        if (To == null) return ScreenIn(space);
        Rect? area = To switch
        {
            Widget widget => widget.Area,
            Panel { Visible: { } visible } => visible,
            _ => To.Object.BoundsOfWidgets(except: Object),
        };
        return area is { } known ? To.Object.AreaIn(known, space) : null;
    }

    /// <summary>What the camera shows that draws this object.</summary>
    private Rect? ScreenIn(SceneObject? space)
    {
        foreach (Camera camera in Application.Drawing.Cameras)
            if (camera.Layers.Has(Object.Layer)) return Application.Scene.Root.AreaIn(camera.View, space);
        return null;
    }
}
