using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Draws oriental patterns: wooden lattices and woven bands.</summary>
public static class OrnamentPainter
{
    /// <summary>
    /// Draws a lattice of stars with small diamonds between them, clipped to the shape. If "parted" is true, the middle row and the middle
    /// column have no diamonds, because the game stretches nine-slice pictures there.
    /// </summary>
    public static Pen DrawStarLattice(this Pen pen, SKPath shape, float starDistance, SKColor color, float lineWidth = 1.4f, bool parted = false)
    {
        SKRect box = shape.Bounds;
        int columns = (int)MathF.Ceiling(box.Width / 2 / starDistance) + 1, rows = (int)MathF.Ceiling(box.Height / 2 / starDistance) + 1;
        using (pen.ClipTo(shape))
            for (int row = -rows; row <= rows; row++)
                for (int column = -columns; column <= columns; column++)
                {
                    float x = box.MidX + column * starDistance, y = box.MidY + row * starDistance;
                    pen.Line(Star(x + starDistance / 2, y + starDistance / 2, starDistance * 0.4f), lineWidth, color);
                    if (!parted || row * column != 0) pen.Line(Diamond(x, y, starDistance * 0.16f, starDistance * 0.16f), lineWidth, color);
                }
        return pen;
    }

    /// <summary>
    /// Draws a woven band of triangles in two colours with diamonds between their tips.
    /// The triangles' width is adjusted, so that only whole triangles appear.
    /// </summary>
    public static Pen DrawWovenBand(this Pen pen, SKRect box, SKColor groundColor, SKColor largeTriangleColor, SKColor smallTriangleColor)
    {
        float height = box.Height, pitch = box.Width / MathF.Max(1, MathF.Round(box.Width / (height * 1.1f)));
        int count = (int)MathF.Round(box.Width / pitch);
        pen.Fill(box, groundColor);
        for (int i = 0; i < count; i++)
        {
            float x = box.Left + i * pitch, middle = x + pitch / 2;
            pen.Fill(Polygon(x, box.Bottom, middle, box.Top + height * 0.34f, x + pitch, box.Bottom), largeTriangleColor)
                .Fill(Polygon(x + pitch * 0.26f, box.Bottom, middle, box.Top + height * 0.66f, x + pitch * 0.74f, box.Bottom), smallTriangleColor);
        }
        for (int i = 0; i <= count; i++)
            using (pen.ClipTo(Rectangle(box)))
                pen.Fill(Diamond(box.Left + i * pitch, box.Top + height * 0.26f, pitch * 0.13f, height * 0.2f), smallTriangleColor);
        return pen;
    }
}
