using System.Numerics;

namespace Wadi.Engine;

/// <summary>Lets its object's camera be pushed over what it shows. <see cref="CameraDragArea"/>s hand it the drags.</summary>
public class DraggableCamera : Scroller
{
    /// <summary>What it may show, in the space of its object's parent. All widgets below <see cref="Content"/> unless given.</summary>
    public Rect? Area { get; set; }
    public Component? Content { get; set; }

    protected override Vector2 Place { get => Object.At; set => Object.At = value; }
    protected override SceneObject? Space => Object.Parent;

    protected override (Vector2 Low, Vector2 High, Vector2 View) FindEnds()
    {
        Camera camera = Get<Camera>() ?? throw new InvalidOperationException($"The draggable camera '{Name}' has no camera.");
        Rect view = Application.Scene.Root.AreaIn(camera.View, Object.Parent);
        if ((Area ?? Content?.Object.BoundsOfWidgets(Object.Parent)) is not { } area) return (new(float.MinValue / 4), new(float.MaxValue / 4), view.Size);
        Vector2 room = (area.Size - view.Size) / 2;
        // Less than fills the view stays in its middle.
        room = Vector2.Max(room, Vector2.Zero);
        return (area.Middle - room, area.Middle + room, view.Size);
    }
}

/// <summary>A part of the scene where drags and the wheel push a camera. Everything below its object passes its drags on to it.</summary>
public sealed class CameraDragArea : Component, IDraggable, IWheeled
{
    public DraggableCamera? Camera { get; set; }

    public void OnHold(Touch touch) => Camera?.OnHold(touch);
    public bool OnDragStart(Touch touch) => Camera is { IsActive: true } camera && camera.OnDragStart(touch);
    public void OnDrag(Touch touch, Vector2 delta) => Camera?.OnDrag(touch, delta);
    public void OnDragEnd(Touch touch) => Camera?.OnDragEnd(touch);
    public void OnWheel(Vector2 steps) => Camera?.OnWheel(steps);

    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();
}
