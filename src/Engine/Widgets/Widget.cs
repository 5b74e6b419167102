using System.Numerics;

namespace Wadi.Engine;

/// <summary>A rectangle of the interface. On its own it draws nothing and only holds a place.</summary>
public class Widget : Drawable, IColored, IMirrored
{
    private Vector2 _size = new(100, 100);
    private Pivot _pivot = Pivot.Center;

    public Vector2 Size
    {
        get => _size;
        set
        {
            if (_size == value) return;
            _size = value;
            OnResized();
            Resized?.Invoke();
        }
    }

    public float Width { get => _size.X; set => Size = new(value, _size.Y); }
    public float Height { get => _size.Y; set => Size = new(_size.X, value); }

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
    public Rect Area => new(-_pivot.Offset().X * _size.X, -_pivot.Offset().Y * _size.Y, _size.X, _size.Y);
    public override Rect Bounds => Area;

    public event Action? Resized;

    /// <summary>Changes left and right over, as a mirrored layout wants it.</summary>
    public virtual void Mirror() => Pivot = Pivot.Turned();

    /// <summary>The size or the pivot has changed.</summary>
    protected virtual void OnResized() { }

    protected internal override void Draw(DrawList list) { }
}
