using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Draws backgrounds of pages and bars, woven borders and a lattice pattern. All except the page's background can be repeated as tiles.
/// </summary>
internal static class PatternPainter
{
    public static IEnumerable<LazyPicture> AllPictures =>
    [
        InterfacePainter.MakePicture("Lattice", 64, 64, (pen, box) => DrawLatticePattern(pen, box, Hue.White), extendsEdges: true),
        InterfacePainter.MakePicture("PageGround", 8, 256,
            (pen, box) => pen.Fill(box, Hue.PageTop, Hue.PageMiddle, Hue.PageBottom), extendsEdges: true),
        InterfacePainter.MakePicture("TabBar", 64, 98, DrawTabBarBackground, extendsEdges: true),
        InterfacePainter.MakePicture("HemRed", 60, 16, (pen, box) => pen.DrawWovenBand(box, Hue.Red.Darken(0.42f), Hue.Brass, Hue.Cream), extendsEdges: true),
        InterfacePainter.MakePicture("HemTeal", 60, 16, (pen, box) => pen.DrawWovenBand(box, Hue.Elixir.Darken(0.5f), Hue.Brass, Hue.Red), extendsEdges: true),
    ];

    /// <summary>Draws the wooden board on which the page tabs stand.</summary>
    private static void DrawTabBarBackground(Pen pen, SKRect box)
    {
        pen.Fill(box, Hue.Walnut.Lighten(0.12f), Hue.WalnutDark);
        foreach (float y in new[] { box.Top + 2, box.Top + 66 })
            using (pen.At(box.Left, y)) DrawLatticePattern(pen, Box(0, 0, 64, 64), Hue.Ink.WithOpacity(0.3f));
        pen.Fill(Box(box.Left, box.Top, box.Width, 3), Hue.Ink).Fill(Box(box.Left, box.Top + 5, box.Width, 2.6f), Hue.Brass);
    }

    public static void DrawLatticePattern(Pen pen, SKRect box, SKColor color)
    {
        pen.Line(Star(box.MidX, box.MidY, box.Width * 0.4f), 2, color);
        foreach (float x in new[] { box.Left, box.Right })
            foreach (float y in new[] { box.Top, box.Bottom })
                pen.Line(Diamond(x, y, box.Width * 0.16f, box.Width * 0.16f), 2, color);
    }
}
