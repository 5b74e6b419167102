using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>The ground under a finger: tells where on the field it was tapped.</summary>
public sealed class FieldTouch(FightCamera camera) : Component, ITouched
{
    /// <summary>A point of the field, in its units.</summary>
    public event Action<Vector2>? Tapped;

    protected override void OnCreated() => Parts.Add(new TouchBox { Area = Rect.Around(default, new(500, 640)) });

    public void OnClick()
    {
        if (Application.Input.Current is { } touch) Tapped?.Invoke(camera.ScreenToWorld(touch.Position));
    }
}
