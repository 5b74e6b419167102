using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Draws all buttons. Each one is a tile with a dark outline, a dark lower edge, a bright face and a light upper edge.</summary>
internal static class ButtonPainter
{
    private static readonly SKColor SandColor = Hue.FromRgb(0xFFE3B0);

    public static IEnumerable<LazyPicture> AllPictures =>
    [
        .. Hue.ButtonColors.Select(hue => InterfacePainter.MakePicture("Button" + hue.Name, 64, 58, (pen, box) => DrawButton(pen, box, hue.Color), 24)),
        .. Hue.ButtonColors.SelectMany(hue =>
            InterfacePainter.MakePicture("ButtonFlat" + hue.Name, 48, 40, (pen, box) => DrawButton(pen, box, hue.Color, 13, 5), 18)
                .WithAliases("Btn_Small_" + hue.Name)),
        .. Hue.ButtonColors.Select(hue =>
            InterfacePainter.MakePicture($"Btn_Small_{hue.Name}_Dwn", 48, 40, (pen, box) => DrawPressedButton(pen, box, hue.Color), 18)),
        .. Hue.ButtonColors.Select(hue => InterfacePainter.MakePicture("Knob" + hue.Name, 42, 42, (pen, box) => DrawRoundButton(pen, box, hue.Color))),
        InterfacePainter.MakePicture("ButtonSand", 64, 58, (pen, box) => DrawButton(pen, box, SandColor, 16, 6), 24),
        InterfacePainter.MakePicture("ButtonClay", 64, 58, (pen, box) => DrawButton(pen, box, Hue.FromRgb(0xC79A72)), 24),
        InterfacePainter.MakePicture("ButtonBattle", 284, 88, DrawBattleButton),
        InterfacePainter.MakePicture("Spark", 8, 14, (pen, box) => pen.Fill(Diamond(box.MidX, box.MidY, 3.2f, 6), Hue.White.WithOpacity(0.5f))),
        InterfacePainter.MakePicture("Close", 50, 50, DrawCloseButton),
        InterfacePainter.MakePicture("Plus", 32, 32, DrawPlusButton),
        InterfacePainter.MakePicture("ArrowLeft", 42, 42, (pen, box) => DrawArrowButton(pen, box, -1)),
        InterfacePainter.MakePicture("ArrowRight", 42, 42, (pen, box) => DrawArrowButton(pen, box, 1)),
        InterfacePainter.MakePicture("Info", 42, 42, DrawInfoButton),
    ];

    public static void DrawButton(Pen pen, SKRect box, SKColor color, float radius = 15, float lowerEdge = 7)
    {
        SKPath whole = Round(box, radius), face = Round(Box(box.Left, box.Top, box.Width, box.Height - lowerEdge), radius);
        pen.DrawShadow(whole, 4, 4).DrawOutline(whole).Fill(whole, color.Darken(0.42f))
            .Fill(face, color.Lighten(0.34f), color, color.Darken(0.07f))
            .DrawHighlight(face, 2.6f, Hue.White.WithOpacity(0.55f));
    }

    /// <summary>Draws a pressed button, without the lower edge and with a shaded upper edge.</summary>
    private static void DrawPressedButton(Pen pen, SKRect box, SKColor color)
    {
        SKPath whole = Round(box, 13), face = Round(Box(box.Left, box.Top + 3, box.Width, box.Height - 3), 13);
        pen.DrawOutline(whole).Fill(whole, color.Darken(0.42f)).Fill(face, color.Darken(0.06f), color.Lighten(0.08f));
    }

    /// <summary>Draws the battle button, the game's main button, with a zigzag pattern.</summary>
    private static void DrawBattleButton(Pen pen, SKRect box)
    {
        DrawButton(pen, box, Hue.Orange, 18, 8);
        SKPath face = Round(Box(box.Left, box.Top, box.Width, box.Height - 8), 18);
        using (pen.ClipTo(face))
        {
            const int toothCount = 24;
            float bottom = box.Bottom - 12, pitch = box.Width / toothCount;
            Span<float> line = stackalloc float[2 * (2 * toothCount + 1)];
            for (int i = 0; i <= 2 * toothCount; i++) (line[2 * i], line[2 * i + 1]) = (box.Left + i * pitch / 2, bottom - i % 2 * 7);
            pen.Fill(Box(box.Left, bottom - 10, box.Width, 20), Hue.Orange.Darken(0.16f)).Line(OpenLine(line), 2.4f, Hue.Brass);
            for (int i = 0; i < toothCount; i++) pen.Fill(Diamond(box.Left + i * pitch, bottom - 7, 1.7f, 2.8f), Hue.Red);
        }
        foreach (float x in new[] { box.Left + 14, box.Right - 14 }) pen.Fill(Diamond(x, box.MidY - 6, 3.4f, 7), Hue.White.WithOpacity(0.5f));
    }

    public static void DrawRoundButton(Pen pen, SKRect box, SKColor color)
    {
        float radius = box.Width / 2;
        SKPath whole = Disc(box.MidX, box.MidY, radius), face = Disc(box.MidX, box.MidY - 2.5f, radius - 2.5f);
        pen.DrawShadow(whole, 4, 3).DrawOutline(whole).Fill(whole, color.Darken(0.42f)).Fill(face, color.Lighten(0.34f), color)
            .DrawHighlight(face, 2.4f, Hue.White.WithOpacity(0.5f));
    }

    private static void DrawCloseButton(Pen pen, SKRect box)
    {
        DrawRoundButton(pen, box, Hue.Red);
        (float x, float y, float arm) = (box.MidX, box.MidY - 2.5f, box.Width * 0.16f);
        DrawTwoLineSymbol(pen, box.Width / 2, OpenLine(x - arm, y - arm, x + arm, y + arm), OpenLine(x - arm, y + arm, x + arm, y - arm));
    }

    private static void DrawPlusButton(Pen pen, SKRect box)
    {
        DrawRoundButton(pen, box, Hue.Green);
        (float x, float y, float arm) = (box.MidX, box.MidY - 2.5f, box.Width * 0.2f);
        DrawTwoLineSymbol(pen, box.Width / 2, OpenLine(x - arm, y, x + arm, y), OpenLine(x, y - arm, x, y + arm));
    }

    private static void DrawTwoLineSymbol(Pen pen, float buttonRadius, SKPath first, SKPath second) => pen
        .Line(first, buttonRadius * 0.5f, Hue.Ink).Line(second, buttonRadius * 0.5f, Hue.Ink)
        .Line(first, buttonRadius * 0.26f, Hue.White).Line(second, buttonRadius * 0.26f, Hue.White);

    private static void DrawArrowButton(Pen pen, SKRect box, int direction)
    {
        DrawRoundButton(pen, box, Hue.Blue);
        SKPath wedge = Triangle(box.MidX + direction, box.MidY - 2.5f, 10, 11, direction);
        pen.Line(wedge, 5, Hue.Ink).Fill(wedge, Hue.White);
    }

    private static void DrawInfoButton(Pen pen, SKRect box)
    {
        DrawRoundButton(pen, box, Hue.Blue);
        SKPath dot = Disc(box.MidX, box.MidY - 11, 2.9f), stem = Round(Box(box.MidX - 2.7f, box.MidY - 5.5f, 5.4f, 12.5f), 2);
        pen.Line(dot, 5, Hue.Ink).Line(stem, 5, Hue.Ink).Fill(dot, Hue.White).Fill(stem, Hue.White);
    }
}
