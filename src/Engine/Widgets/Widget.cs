using System.Numerics;

namespace Wadi.Engine;

/// <summary>A rectangle of the interface. On its own it draws nothing and only holds a place.</summary>
public class Widget : Drawable, IColored, IMirrored
{
    private Vector2 _size = new(100, 100);
    private Pivot _pivot = Pivot.Center;

    public Vector2 Size
    {
        get
        {
            Measure();
            return _size;
        }
        set
        {
            if (_size == value) return;
            _size = value;
            OnResized();
            Resized.Tell();
        }
    }

    public float Width { get => Size.X; set => Size = new(value, _size.Y); }
    public float Height { get => Size.Y; set => Size = new(_size.X, value); }

    /// <summary>The point of the rectangle that stands on the object's position.</summary>
    public Pivot Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot == value) return;
            _pivot = value;
            OnResized();
        }
    }

    public Rgba Color { get; set; } = Rgba.White;
    public float Alpha { get => Object.Alpha; set => Object.Alpha = value; }

    /// <summary>The rectangle in the object's own space.</summary>
    public Rect Area
    {
        get
        {
            Vector2 size = Size, pivot = _pivot.Offset();
            return new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }
    public override Rect Bounds => Area;

    public event Action? Resized;

    /// <summary>Changes left and right over, as a mirrored layout wants it.</summary>
    public virtual void Mirror() => Pivot = Pivot.Turned();

    /// <summary>Before the size is read: one that follows its content is brought up to date here.</summary>
    private protected virtual void Measure() { }

    /// <summary>The size or the pivot has changed.</summary>
    protected virtual void OnResized() { }

    protected internal override void Draw(DrawList list) { }
}
