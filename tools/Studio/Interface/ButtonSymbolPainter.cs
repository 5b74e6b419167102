using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Draws white symbols with a dark outline for buttons. Some are also drawn as complete round buttons.</summary>
internal static class ButtonSymbolPainter
{
    private const float Middle = 14;

    private static readonly (string Name, Action<Pen> Draw)[] SymbolDrawers =
    [
        ("Check", pen => DrawOutlinedLines(pen, 5, OpenLine(5, 15, 11, 21, 23, 7))),
        ("Cross", pen => DrawOutlinedLines(pen, 5, OpenLine(6, 6, 22, 22), OpenLine(6, 22, 22, 6))),
        ("More", pen => DrawOutlinedLines(pen, 5, OpenLine(6, 14, 22, 14), OpenLine(14, 6, 14, 22))),
        ("Less", pen => DrawOutlinedLines(pen, 5, OpenLine(6, 14, 22, 14))),
        ("Play", pen => DrawOutlinedShapes(pen, Triangle(Middle, Middle, 10, 10, 1))),
        ("Pause", pen => DrawOutlinedShapes(pen, Round(Box(6, 4, 6, 20), 2), Round(Box(16, 4, 6, 20), 2))),
        ("Left", pen => DrawOutlinedShapes(pen, Triangle(Middle, Middle, 9, 10, -1))),
        ("Right", pen => DrawOutlinedShapes(pen, Triangle(Middle, Middle, 9, 10, 1))),
        ("Up", pen => DrawOutlinedShapes(pen, Triangle(Middle, Middle, 9, 10, 1).Rotate(-90, Middle, Middle))),
        ("Down", pen => DrawOutlinedShapes(pen, Triangle(Middle, Middle, 9, 10, 1).Rotate(90, Middle, Middle))),
        ("Again", DrawRepeatSymbol),
        ("Share", pen => DrawOutlinedShapes(pen, Arrow(Middle, 10, 8, 9), OpenLine(4, 15, 4, 25, 24, 25, 24, 15).GetStrokeOutline(4))),
        ("Change", pen => DrawOutlinedShapes(pen, Arrow(8, Middle, 6, 10), Arrow(20, Middle, 6, 10).Rotate(180, 20, Middle))),
        ("Edit", pen => DrawOutlinedShapes(pen, Polygon(11, 3, 17, 3, 17, 19, 14, 25, 11, 19).Rotate(40, Middle, Middle))),
        ("Remove", pen => DrawOutlinedShapes(pen, Round(Box(4, 5, 20, 4), 1.5f), Round(Box(10, 2, 8, 4), 1.5f), Polygon(6, 11, 22, 11, 20, 26, 8, 26))),
        ("Copy", pen => DrawOutlinedShapes(pen, Round(Box(4, 3, 14, 16), 2.5f), Round(Box(10, 9, 14, 16), 2.5f))),
        ("Question", pen => DrawOutlinedLines(pen, 4.6f, BuildPath(path => { path.AddArc(Box(8, 2.5f, 12, 11.5f), 180, 270); path.LineTo(14, 18); }),
            OpenLine(14, 24.5f, 14, 24.6f))),
        ("Eye", DrawEyeSymbol),
        ("Friends", DrawFriendsSymbol),
        ("Link", pen => DrawOutlinedLines(pen, 4, Round(Box(2, 9, 13, 10), 5), Round(Box(13, 9, 13, 10), 5))),
        ("Bell", pen => DrawOutlinedShapes(pen, PointedArch(Box(5, 3, 18, 18), 12, 2), Disc(Middle, 23.5f, 2.6f))),
    ];

    public static IEnumerable<LazyPicture> AllPictures =>
    [
        .. SymbolDrawers.Select(symbol => InterfacePainter.MakePicture("Sign" + symbol.Name, 28, 28, (pen, _) => symbol.Draw(pen))),
        InterfacePainter.MakePicture("Btn_Play", 50, 50, (pen, box) => DrawRoundButton(pen, box, Hue.Green, "Play")),
        InterfacePainter.MakePicture("Btn_Pause", 50, 50, (pen, box) => DrawRoundButton(pen, box, Hue.Blue, "Pause")),
    ];

    private static void DrawRoundButton(Pen pen, SKRect box, SKColor color, string symbolName)
    {
        ButtonPainter.DrawRoundButton(pen, box, color);
        using (pen.At(box.MidX - Middle, box.MidY - 2.5f - Middle)) SymbolDrawers.First(entry => entry.Name == symbolName).Draw(pen);
    }

    private static void DrawOutlinedLines(Pen pen, float width, params SKPath[] lines)
    {
        foreach (SKPath line in lines) pen.Line(line, width + 5, Hue.Ink);
        foreach (SKPath line in lines) pen.Line(line, width, Hue.White);
    }

    private static void DrawOutlinedShapes(Pen pen, params SKPath[] shapes)
    {
        foreach (SKPath shape in shapes) pen.Line(shape, 5, Hue.Ink);
        foreach (SKPath shape in shapes) pen.Line(shape, 0.6f, Hue.White).Fill(shape, Hue.White);
        // Where two shapes overlap, the outline of the second one is drawn again, so that both remain distinguishable.
        for (int i = 1; i < shapes.Length; i++)
            using (pen.ClipTo(shapes[i - 1])) pen.Line(shapes[i], 3, Hue.Ink).Fill(shapes[i], Hue.White);
    }

    private static void DrawRepeatSymbol(Pen pen)
    {
        SKPath round = BuildPath(path => path.AddArc(Box(4.5f, 5.5f, 18, 18), 20, 285)), tip = Polygon(16, 1, 26, 8, 15, 13);
        pen.Line(round, 9.5f, Hue.Ink).Line(tip, 5, Hue.Ink).Line(round, 4.5f, Hue.White).Fill(tip, Hue.White);
    }

    private static void DrawEyeSymbol(Pen pen)
    {
        SKPath eye = ParseSvg("M1 14 Q14 0 27 14 Q14 28 1 14 Z");
        pen.Line(eye, 5, Hue.Ink).Fill(eye, Hue.White).Fill(Disc(Middle, Middle, 5), Hue.Ink).Fill(Disc(12.3f, 12.3f, 1.7f), Hue.White);
    }

    private static void DrawFriendsSymbol(Pen pen)
    {
        foreach ((float x, float size) in new[] { (19f, 0.85f), (10f, 1f) })
        {
            using SKPath below = Rectangle(Box(0, 24, 28, 20));
            DrawOutlinedShapes(pen, Disc(x, 10 - size, 4.6f * size), Oval(x, 24, 7.5f * size, 8 * size).Subtract(below));
        }
    }
}
