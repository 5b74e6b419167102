using System.Numerics;
using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// Camera and size of a picture that is just large enough for a sculpture on the ground, or for its shadow. The size is in pixels, and the
/// origin is the sculpture's ground position in pixels from the upper left corner.
/// </summary>
internal readonly record struct SculptureFraming(Camera Camera, SKSizeI PictureSize, SKPoint GroundPoint)
{
    /// <summary>Distance that a shadow reaches to the right for each unit of height, including its soft edge.</summary>
    private const float ShadowLengthPerHeight = 0.45f;

    /// <summary>Origin as a fraction of the picture's size, counted from the lower left corner.</summary>
    public Vector2 Pivot => new(GroundPoint.X / PictureSize.Width, 1 - GroundPoint.Y / PictureSize.Height);

    /// <summary>
    /// Returns the frame for a sculpture's picture. "pixelsPerUnit" is the number of pixels per sculpture unit.
    /// </summary>
    public static SculptureFraming ForSculpture(Sculpture clay, float pixelsPerUnit, float marginPixels = 3) =>
        Create(clay, pixelsPerUnit, marginPixels, isShadow: false);

    public static SculptureFraming ForShadow(Sculpture clay, float pixelsPerUnit) => Create(clay, pixelsPerUnit, 0.4f * pixelsPerUnit, isShadow: true);

    private static SculptureFraming Create(Sculpture clay, float pixelsPerUnit, float marginPixels, bool isShadow)
    {
        var camera = new Camera(Camera.BattleTiltDegrees, Vector3.Zero, 1);
        SKRect area = GetCoveredArea(clay, camera, isShadow);
        int left = (int)MathF.Floor(area.Left * pixelsPerUnit - marginPixels), top = (int)MathF.Floor(area.Top * pixelsPerUnit - marginPixels);
        var size = new SKSizeI((int)MathF.Ceiling(area.Right * pixelsPerUnit + marginPixels) - left,
            (int)MathF.Ceiling(area.Bottom * pixelsPerUnit + marginPixels) - top);
        Vector3 middle = camera.Right * ((left + size.Width / 2f) / pixelsPerUnit) - camera.Up * ((top + size.Height / 2f) / pixelsPerUnit);
        return new(new(Camera.BattleTiltDegrees, middle, size.Width / pixelsPerUnit), size, new(-left, -top));
    }

    /// <summary>
    /// Returns the area that the sculpture or its shadow covers on the screen, in sculpture units relative to its ground position.
    /// y points down.
    /// </summary>
    private static SKRect GetCoveredArea(Sculpture clay, Camera camera, bool isShadow)
    {
        SKRect area = default;
        foreach (Solid solid in clay.Solids)
        {
            if (solid.Operation != SolidOperation.Add) continue;
            Vector3 middle = solid.BoundingSphereCenter;
            if (isShadow) middle = new(middle.X + ShadowLengthPerHeight * middle.Y, 0, middle.Z);
            float x = Vector3.Dot(middle, camera.Right), y = -Vector3.Dot(middle, camera.Up);
            area.Union(new SKRect(x - solid.BoundingSphereRadius, y - solid.BoundingSphereRadius, x + solid.BoundingSphereRadius,
                y + solid.BoundingSphereRadius));
        }
        return area;
    }
}
