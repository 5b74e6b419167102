using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Draws the icon of the program and its window: a crown on a coloured cloth.</summary>
internal static class ProgramIconWriter
{
    private const int LargestSizePixels = 256;

    /// <summary>Sizes in pixels: for the window's title bar, the task bar, the desktop and large views.</summary>
    private static readonly int[] SizesPixels = [16, 32, 48, LargestSizePixels];

    /// <summary>
    /// Writes the icon file. The largest picture is also saved as a PNG file beside it, because desktop notifications cannot show icon
    /// files.
    /// </summary>
    public static void Write(string path)
    {
        byte[][] pictures = [.. SizesPixels.Select(static size =>
        {
            using var file = new MemoryStream();
            PngWriter.Write(file, Draw(size));
            return file.ToArray();
        })];
        File.WriteAllBytes(Path.ChangeExtension(path, ".png"), pictures[^1]);
        using var icon = new BinaryWriter(File.Create(path));
        icon.Write([0, 0, 1, 0, (byte)SizesPixels.Length, 0]);
        int offset = 6 + 16 * SizesPixels.Length;
        for (int i = 0; i < SizesPixels.Length; i++)
        {
            // The icon format stores a size of 256 as 0.
            icon.Write([(byte)SizesPixels[i], (byte)SizesPixels[i], 0, 0, 1, 0, 32, 0]);
            icon.Write(pictures[i].Length);
            icon.Write(offset);
            offset += pictures[i].Length;
        }
        foreach (byte[] picture in pictures) icon.Write(picture);
    }

    /// <summary>
    /// Draws the icon in one size.
    /// The crown is rendered for each size separately, because its outline would disappear if a large picture was scaled down.
    /// </summary>
    private static Raster Draw(int size)
    {
        var clay = new Sculpture();
        RewardIconModels.BuildCrown(clay);
        int width = size - size / 12 * 2;
        using SKImage crown = SculptureRenderer.Render(clay, width, 22, TeamColors.Red, outlineWidth: Math.Max(0.5f, width / 40f), samples: 4).ToImage();
        float unit = (float)LargestSizePixels / size, edge = (size - width) / 2 * unit;
        return Raster.Paint(Outline.Box(0, 0, LargestSizePixels, LargestSizePixels), 1 / unit, pen =>
        {
            SKRect box = Outline.Box(0, 0, LargestSizePixels, LargestSizePixels).Inset(8);
            SKPath cloth = Outline.Round(box, 52);
            pen.DrawOutline(cloth, 8).Fill(cloth, Hue.PageTop, Hue.PageMiddle, Hue.PageBottom).DrawHighlight(cloth,
                5, Hue.White.WithOpacity(0.3f));
            pen.DrawImage(crown, Outline.Box(edge, edge, width * unit, width * unit));
        });
    }
}
