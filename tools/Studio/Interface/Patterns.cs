using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Tiles to be repeated: woven hems, and the lattice that lies faintly over pages.</summary>
internal static class Patterns
{
    public static IEnumerable<Sketch> All =>
    [
        Part.Of("Lattice", 64, 64, (pen, box) => Lattice(pen, box, Hue.White), runsOn: true),
        Part.Of("HemRed", 60, 16, (pen, box) => pen.Weave(box, Hue.Red.Deepen(0.42f), Hue.Brass, Hue.Cream), runsOn: true),
        Part.Of("HemTeal", 60, 16, (pen, box) => pen.Weave(box, Hue.Elixir.Deepen(0.5f), Hue.Brass, Hue.Red), runsOn: true),
    ];

    public static void Lattice(Pen pen, SKRect box, SKColor color)
    {
        pen.Line(Star(box.MidX, box.MidY, box.Width * 0.4f), 2, color);
        foreach (float x in new[] { box.Left, box.Right })
            foreach (float y in new[] { box.Top, box.Bottom })
                pen.Line(Diamond(x, y, box.Width * 0.16f, box.Width * 0.16f), 2, color);
    }
}
