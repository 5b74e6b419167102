using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Draws woven ribbons for titles, with folded ends that reach beyond the box. The game stretches the middle of a ribbon. The pattern looks
/// distorted if it is stretched or compressed by more than half, so there are two lengths.
/// </summary>
internal static class RibbonPainter
{
    private static readonly (string Name, SKColor Color)[] Colors =
        [("Red", Hue.Red), ("Teal", Hue.Elixir), ("Blue", Hue.Opponent), ("Gold", Hue.FromRgb(0xF0A42C)), ("Violet", Hue.Violet)];

    public static IEnumerable<LazyPicture> AllPictures => Colors.SelectMany(hue => new[]
    {
        InterfacePainter.MakePicture("Ribbon" + hue.Name, 320, 50, (pen, box) => DrawRibbon(pen, box, hue.Color),
            InterfacePainter.Margins.OnlyLeftAndRight(24)),
        InterfacePainter.MakePicture("RibbonShort" + hue.Name, 150, 44, (pen, box) => DrawRibbon(pen, box, hue.Color),
            InterfacePainter.Margins.OnlyLeftAndRight(24)),
    });

    private static void DrawRibbon(Pen pen, SKRect box, SKColor color)
    {
        foreach (int side in new[] { -1, 1 }) DrawFoldedEnd(pen, box, side, color);
        SKPath band = Round(box, 5);
        pen.DrawShadow(band, 4, 4).DrawOutline(band).Fill(band, color.Lighten(0.16f), color, color.Darken(0.14f));
        using (pen.ClipTo(band))
        {
            pen.DrawWovenBand(Box(box.Left, box.Bottom - 11, box.Width, 11), color.Darken(0.42f), Hue.Brass, Hue.Cream);
            using (pen.At(box.MidX, box.Top + 3.5f, turn: 180))
                pen.DrawWovenBand(Box(-box.Width / 2, -3.5f, box.Width, 7), color.Darken(0.42f), Hue.Brass, Hue.Brass);
            pen.Fill(Box(box.Left, box.Top + 7, box.Width, 2), Hue.White.WithOpacity(0.3f));
        }
    }

    private static void DrawFoldedEnd(Pen pen, SKRect box, int side, SKColor color)
    {
        const float endLength = 26;
        float end = side > 0 ? box.Right : box.Left, top = box.Top + 10, bottom = box.Bottom + 10;
        SKPath tail = Polygon(end - side * 20, top, end + side * endLength, top, end + side * (endLength - 12), (top + bottom) / 2,
            end + side * endLength, bottom, end - side * 20, bottom);
        pen.DrawShadow(tail, 3, 3).Line(tail, 5, Hue.Ink).Fill(tail, color.Darken(0.45f));
        for (int i = 0; i < 4; i++)
        {
            float x = end + side * (endLength - 8 + (i is 0 or 3 ? 6 : 0)), y = box.Top + 15 + i * (box.Height - 10) / 3;
            pen.Line(OpenLine(x, y, x + side * 12, y), 3, Hue.Brass);
        }
        pen.Fill(Polygon(end, box.Bottom, end - side * 16, box.Bottom, end - side * 16, bottom), Hue.Ink);
    }
}
