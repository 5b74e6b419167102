using System.Numerics;
using Wadi.Engine;

namespace Wadi.Gallery;

/// <summary>Component that keeps a camera's picture on the area of its widget, whatever the shape of the window is.</summary>
/// <param name="margin">Width of the widget's edge that the picture leaves free.</param>
internal sealed class CameraWindow(Camera camera, float margin) : Component
{
    protected override void OnLateUpdated()
    {
        Screen screen = Application.Screen;
        Rect area = Get<Widget>()!.Area.Grow(-margin);
        Camera pageCamera = Application.SceneDrawer.Cameras[0];
        Vector2 low = pageCamera.WorldToScreen(Object.LocalToWorld(new(area.X, area.Y, 0)));
        Vector2 high = pageCamera.WorldToScreen(Object.LocalToWorld(new(area.EndX, area.EndY, 0)));
        camera.Viewport = Rect.FromCorners(low.X / screen.Width, low.Y / screen.Height, high.X / screen.Width, high.Y / screen.Height);
    }
}
