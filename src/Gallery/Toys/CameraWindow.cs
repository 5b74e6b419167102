using System.Numerics;
using Wadi.Engine;

namespace Wadi.Gallery;

/// <summary>Keeps a camera's picture on its widget, whatever the screen's shape.</summary>
/// <param name="rim">What it leaves free all round.</param>
internal sealed class CameraWindow(Camera eye, float rim) : Component
{
    protected override void OnLateUpdated()
    {
        Screen screen = Application.Screen;
        Rect area = Get<Widget>()!.Area.Grow(-rim);
        Camera page = Application.Drawing.Cameras[0];
        Vector2 low = page.WorldToScreen(Object.FromLocal(new(area.X, area.Y, 0)));
        Vector2 high = page.WorldToScreen(Object.FromLocal(new(area.EndX, area.EndY, 0)));
        eye.Viewport = Rect.Between(low.X / screen.Width, low.Y / screen.Height, high.X / screen.Width, high.Y / screen.Height);
    }
}
