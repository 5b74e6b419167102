using System.Numerics;
using SkiaSharp;
using static System.Runtime.Intrinsics.Vector256;
using EightFloats = System.Runtime.Intrinsics.Vector256<float>;

namespace Wadi.Studio;

/// <summary>
/// Draws the shadow of a sculpture on the ground as a separate picture, which the game draws below the figure. If it were part of the
/// figure's picture, it would cover objects behind the figure. The shadow fades out towards the picture's edges.
/// </summary>
public static class GroundShadowRenderer
{
    private const int SimdLaneCount = 8;
    private const float ShadowOpacity = 0.42f;

    /// <summary>Direction to the sun. It is almost vertical, so that shadows stay close to their figures.</summary>
    private static readonly Vector3 SunDirection = Vector3.Normalize(new(-0.3f, 1, 0.08f));

    /// <param name="isSunOverhead">True for pictures that are also shown mirrored. The shadow then falls straight down.</param>
    public static Raster Render(Sculpture sculpture, Camera camera, int width, int height, bool isSunOverhead = false)
    {
        Vector3 sun = isSunOverhead ? Vector3.UnitY : SunDirection;
        Solid[] solids = [.. sculpture.Solids];
        int[] casters = ShadowCalculator.FindShadowCasters(solids), selectedCasters = new int[solids.Length];
        var raster = new Raster(width, height);
        float pixel = camera.VisibleWidth / width;
        EightFloats laneOffsets = Create(0.5f, 1.5f, 2.5f, 3.5f, 4.5f, 5.5f, 6.5f, 7.5f) * Create(pixel);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x += SimdLaneCount)
            {
                // Follows the line of sight from the picture's plane to the ground.
                Vector3 plane = camera.Target + camera.Right * ((x - width / 2f) * pixel) + camera.Up * ((height / 2f - y - 0.5f) * pixel);
                Vector3 ground = plane - camera.DirectionToViewer * (plane.Y / camera.DirectionToViewer.Y);
                EightPoints at = EightPoints.AtDistances(camera.Right, laneOffsets) + ground;
                Vector3 middle = ground + camera.Right * (pixel * SimdLaneCount / 2);
                EightFloats light = ShadowCalculator.GetLightAmounts(solids,
                    ShadowCalculator.SelectShadowCasters(solids, casters, selectedCasters, middle, pixel * SimdLaneCount / 2, sun, 0.2f),
                    at, sun, hardness: 5, steps: 24);
                for (int i = 0; i < SimdLaneCount && x + i < width; i++)
                    raster.Pixels[(y * width + x + i) * 4 + 3] = (byte)((1 - light[i]) * ShadowOpacity * GetEdgeFadeFactor(x + i, y, width, height) * 255);
            }
        return Blur(raster, width / 64f);
    }

    private static float GetEdgeFadeFactor(int x, int y, int width, int height) =>
        Math.Clamp(Math.Min(Math.Min(x, width - 1 - x), Math.Min(y, height - 1 - y)) / (0.06f * width), 0, 1);

    private static Raster Blur(Raster sharp, float radius)
    {
        using SKImage image = sharp.ToImage();
        using var paint = new SKPaint
        {
            ImageFilter = SKImageFilter.CreateBlur(radius, radius),
            ColorFilter = SKColorFilter.CreateBlendMode(Hue.Ink, SKBlendMode.SrcIn)
        };
        return Raster.Paint(Outline.Box(0, 0, sharp.Width, sharp.Height), 1, pen =>
            pen.Canvas.DrawImage(image, 0, 0, new SKSamplingOptions(), paint));
    }
}
