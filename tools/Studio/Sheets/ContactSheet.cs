using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Pictures side by side with their names, to look at.</summary>
public static class ContactSheet
{
    private const int Gap = 16, Caption = 20, Narrowest = 90, Widest = 1600;

    public static void Write(string path, IReadOnlyList<Picture> pictures)
    {
        Raster[] cuts = [.. pictures.Select(picture => picture.Pixels.Cut(picture.Pixels.VisibleArea()))];
        var places = new List<SKPointI>();
        (int x, int y, int row, int width) = (Gap, Gap, 0, 0);
        foreach (Raster cut in cuts)
        {
            int wide = Math.Max(cut.Width, Narrowest);
            if (x > Gap && x + wide + Gap > Widest) (x, y, row) = (Gap, y + row + Gap, 0);
            places.Add(new(x, y));
            (x, row) = (x + wide + Gap, Math.Max(row, cut.Height + Caption));
            width = Math.Max(width, x);
        }
        using var bitmap = new SKBitmap(width, y + row + Gap);
        using var canvas = new SKCanvas(bitmap);
        using SKFont font = Lettering.At(14);
        using var ink = new SKPaint { Color = Hue.Ink, IsAntialias = true };
        canvas.Clear(Hue.Sand);
        for (int i = 0; i < pictures.Count; i++)
        {
            using SKImage image = cuts[i].ToImage();
            canvas.DrawImage(image, places[i].X, places[i].Y, new SKSamplingOptions());
            canvas.DrawText(pictures[i].Name, places[i].X, places[i].Y + cuts[i].Height + 14, SKTextAlign.Left, font, ink);
        }
        canvas.Flush();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        PngFile.Write(path, Raster.From(bitmap));
    }
}
