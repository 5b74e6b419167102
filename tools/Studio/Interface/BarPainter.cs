using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Draws counters, progress bars with their fillings, and toggles.</summary>
internal static class BarPainter
{
    private static readonly (string Name, SKColor Color, string[] Aliases)[] FillColors =
    [
        ("Blue", Hue.Blue, ["Meter_Large_Blue"]), ("Green", Hue.Green, ["Meter_Large_Green"]), ("Orange", Hue.Orange, ["Meter_Large_Orange"]),
        ("Red", Hue.Player, ["MainTowerHealth_RedFill"]), ("Elixir", Hue.Elixir, []), ("Gold", Hue.Brass, []),
    ];

    public static IEnumerable<LazyPicture> AllPictures =>
    [
        InterfacePainter.MakePicture("Counter", 60, 34, DrawCounterBackground, InterfacePainter.Margins.OnlyLeftAndRight(18)),
        InterfacePainter.MakePicture("Bar", 48, 24, (pen, box) => DrawEmptyBar(pen, box, 10), InterfacePainter.Margins.OnlyLeftAndRight(14)),
        InterfacePainter.MakePicture("BarThick", 64, 36, (pen, box) => DrawEmptyBar(pen, box, 12), InterfacePainter.Margins.OnlyLeftAndRight(16)),
        .. FillColors.SelectMany(fill =>
            InterfacePainter.MakePicture("Fill" + fill.Name, 32, 21, (pen, box) => DrawFullBar(pen, box, 8.5f, fill.Color),
                InterfacePainter.Margins.OnlyLeftAndRight(10))
                .WithAliases(fill.Aliases)),
        .. FillColors.Select(fill => InterfacePainter.MakePicture("FillThick" + fill.Name, 40, 33,
            (pen, box) => DrawFullBar(pen, box, 10.5f, fill.Color), InterfacePainter.Margins.OnlyLeftAndRight(12))),
        InterfacePainter.MakePicture("ToggleOn", 92, 38, (pen, box) => DrawToggleBackground(pen, box, Hue.Green.Darken(0.25f))),
        InterfacePainter.MakePicture("ToggleOff", 92, 38, (pen, box) => DrawToggleBackground(pen, box, Hue.Grey.Darken(0.2f))),
        InterfacePainter.MakePicture("ToggleKnob", 38, 38, (pen, box) => ButtonPainter.DrawRoundButton(pen, box, Hue.FromRgb(0xF4E6D2))),
        InterfacePainter.MakePicture("Check", 40, 40, (pen, box) => PanelPainter.DrawSunkenPanel(pen, box, 10, Hue.Dusk)),
    ];

    private static void DrawCounterBackground(Pen pen, SKRect box)
    {
        PanelPainter.DrawSunkenPanel(pen, box, 12, Hue.Night);
        pen.Line(Round(box.Inset(3), 9), 1.5f, Hue.Brass.WithOpacity(0.55f));
    }

    private static void DrawEmptyBar(Pen pen, SKRect box, float radius) =>
        pen.Line(Round(box, radius), 5, Hue.Ink).Fill(Round(box, radius), Hue.Night.Darken(0.4f), Hue.Night);

    private static void DrawFullBar(Pen pen, SKRect box, float radius, SKColor color)
    {
        SKPath fill = Round(box, radius);
        pen.Fill(fill, color.Lighten(0.4f), color, color.Darken(0.18f));
        using (pen.ClipTo(fill)) pen.Fill(Box(box.Left, box.Top + 2, box.Width, box.Height * 0.2f), Hue.White.WithOpacity(0.38f));
    }

    private static void DrawToggleBackground(Pen pen, SKRect box, SKColor color) => PanelPainter.DrawSunkenPanel(pen, box, 17, color);
}
