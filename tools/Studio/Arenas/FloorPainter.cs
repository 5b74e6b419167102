using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Paints the floors of the battlefields. All patterns have low contrast, so that troops remain easy to see.</summary>
internal static class FloorPainter
{
    /// <summary>Paints a chequered pattern with squares of two by two tiles.</summary>
    public static void PaintCheckerboard(this Terrain land, SKColor lightColor, float squareHeight = 0)
    {
        using var squares = new SKPathBuilder();
        for (int row = 0; row < 32; row++)
            for (int column = 0; column < 18; column++)
                if ((row + column) % 2 == 0) squares.AddRect(TileGrid.GetTileRectangle(2 * column, 2 * row, 2, 2));
        SKPath checks = squares.Detach();
        land.Pen.Fill(checks, lightColor);
        if (squareHeight != 0) land.Raise(checks, squareHeight, 1.4f);
    }

    /// <summary>Paints rows of cut stones with different lengths and joints between them.</summary>
    public static void PaintFlagstones(this Terrain land, SKColor lightColor, SKColor darkColor, float stoneSize = 30,
        float jointWidth = 1.5f, float stoneHeight = 0.7f, int seed = 8)
    {
        SKRect field = TileGrid.FieldArea;
        using var stones = new SKPathBuilder();
        int number = 0;
        for (float y = field.Top; y < field.Bottom - 1;)
        {
            float height = MathF.Min(stoneSize * (0.62f + 0.3f * Noise.GetRandomAt(++number, seed)), field.Bottom - y);
            if (field.Bottom - y - height < stoneSize * 0.4f) height = field.Bottom - y;
            for (float x = field.Left; x < field.Right - 1;)
            {
                float width = MathF.Min(stoneSize * (0.8f + 0.9f * Noise.GetRandomAt(++number, seed)), field.Right - x);
                if (field.Right - x - width < stoneSize * 0.5f) width = field.Right - x;
                SKPath stone = Round(Box(x + jointWidth / 2, y + jointWidth / 2, width - jointWidth, height - jointWidth), 3);
                land.Pen.Fill(stone, Hue.Mix(darkColor, lightColor, Noise.GetRandomAt(number, seed + 1)));
                stones.AddPath(stone);
                x += width;
            }
            y += height;
        }
        land.Raise(stones.Detach(), stoneHeight, 1.2f);
    }

    /// <summary>Paints metal plates with rivets at their corners.</summary>
    public static void PaintMetalPlates(this Terrain land, SKColor lightColor, SKColor darkColor, SKColor rivetColor)
    {
        const float plateWidth = 51.2f, plateHeight = 41;
        using var plates = new SKPathBuilder();
        using var rivets = new SKPathBuilder();
        SKRect field = TileGrid.FieldArea;
        for (float y = field.Top; y < field.Bottom - 1; y += plateHeight)
            for (float x = field.Left; x < field.Right - 1; x += plateWidth)
            {
                SKRect plate = Box(x, y, MathF.Min(plateWidth, field.Right - x), MathF.Min(plateHeight, field.Bottom - y)).Inset(0.8f);
                land.Pen.Fill(Round(plate, 2), Hue.Mix(darkColor, lightColor, Noise.GetRandomAt((int)x, (int)y)));
                plates.AddPath(Round(plate, 2));
                foreach (float cornerX in new[] { plate.Left + 4, plate.Right - 4 })
                    foreach (float cornerY in new[] { plate.Top + 4, plate.Bottom - 4 }) rivets.AddCircle(cornerX, cornerY, 1.3f);
            }
        SKPath rivetOutline = rivets.Detach();
        land.Raise(plates.Detach(), 0.8f, 1);
        land.Pen.Fill(rivetOutline, rivetColor);
        land.Raise(rivetOutline, 0.7f, 0.8f);
    }

    /// <summary>Paints soft patches of another colour that do not reach beyond the battlefield.</summary>
    public static void PaintSoftPatches(this Terrain land, SKColor color, int count, float size, float opacity, int seed)
    {
        using (land.Pen.ClipTo(Rectangle(TileGrid.FieldArea)))
            for (int i = 0; i < count; i++)
                land.Pen.DrawGlow(TileGrid.X(36 * Noise.GetRandomAt(i, seed)), TileGrid.Y(64 * Noise.GetRandomAt(i, seed + 1)),
                    size * (0.5f + Noise.GetRandomAt(i, seed + 2)), color.WithOpacity(opacity));
    }
}
