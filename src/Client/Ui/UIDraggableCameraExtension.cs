using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A draggable camera that can also be sent to a point.</summary>
public sealed class UIDraggableCameraExtension : DraggableCamera
{
    /// <summary>The spring on the camera's object, if there is one.</summary>
    public SpringPosition? sp;

    /// <summary>Moves up or down until the point is at the camera's height, or the camera at the end of its way.</summary>
    /// <param name="absolute">In the world.</param>
    public void MoveToY(Vector3 absolute, float duration, Action? callback = null)
    {
        Stop();
        DisableSpring();
        float way = Object.ToLocal(absolute).Y;
        Object.MoveYTo(Object.At.Y + way, duration).OnStep(_ => KeepWithinBounds(atOnce: true)).OnDone(callback);
    }

    public void DisableSpring()
    {
        sp = Get<SpringPosition>();
        if (sp != null) sp.Enabled = false;
    }
}
