using System.Numerics;

namespace Wadi.Engine;

/// <summary>
/// The part of an object that catches touches: its widget's rectangle unless it is given one of its own. It lies where
/// the object is drawn, so whatever covers the object also takes its touches.
/// </summary>
public sealed class TouchBox : Component
{
    /// <summary>In the object's own space.</summary>
    public Rect? Area { get; set; }

    /// <summary>Its place in the list of those that are switched on.</summary>
    internal int Index { get; set; }

    /// <param name="slack">How far outside still counts, in world units.</param>
    internal bool Contains(Vector2 world, float slack = 0)
    {
        Matrix4x4 m = Object.ToWorld;
        float scale = m.M11 * m.M22 - m.M12 * m.M21;
        if (scale == 0 || (Area ?? Get<Widget>()?.Area) is not { } area) return false;
        float x = world.X - m.M41, y = world.Y - m.M42;
        if (slack > 0) area = area.Grow(slack / MathF.Sqrt(MathF.Abs(scale)));
        return area.Contains(new((x * m.M22 - y * m.M21) / scale, (y * m.M11 - x * m.M12) / scale));
    }

    protected override void OnEnabled() => Application.Input.Boxes.Add(this);
    protected override void OnDisabled() => Application.Input.Remove(this);
}
