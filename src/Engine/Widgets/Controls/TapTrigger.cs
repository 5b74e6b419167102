using System.Numerics;

namespace Wadi.Engine;

/// <summary>Lets others hear what touches do to its object, which it makes touchable.</summary>
public class TapTrigger : Component, ITouched
{
    public Handlers Clicked { get; } = [];
    public Handlers Pressed { get; } = [];
    public Handlers Released { get; } = [];

    public event Action? DragStarted;

    /// <summary>With the finger's way in units of the <see cref="Screen"/>.</summary>
    public event Action<Vector2>? Dragged;
    public event Action? DragEnded;

    /// <summary>Does what a tap would do.</summary>
    public void Click() => Clicked.Run(this);

    public virtual void OnPress(bool isPressed) => (isPressed ? Pressed : Released).Run(this);
    public virtual void OnClick() => Click();
    public void OnDragStart() => DragStarted.Tell();
    public void OnDrag(Vector2 delta) => Dragged.Tell(delta);
    public void OnDragEnd() => DragEnded.Tell();

    protected override void OnCreated() => Object.GetOrAdd<TouchBox>();
}
