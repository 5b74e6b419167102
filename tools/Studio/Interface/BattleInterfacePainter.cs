using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Draws the health bars of troops and towers, red for the local player and blue for the opponent, and the panels around the arena.
/// </summary>
internal static class BattleInterfacePainter
{
    private static readonly (string Name, SKColor Color)[] PlayerColors = [("Red", Hue.Player), ("Blue", Hue.Opponent)];

    public static IEnumerable<LazyPicture> AllPictures =>
    [
        .. PlayerColors.SelectMany(side => new[]
        {
            InterfacePainter.MakePicture($"UnitHealth_{side.Name}_Shield", 33, 38, (pen, box) => DrawHealthBarShield(pen, box, side.Color)),
            InterfacePainter.MakePicture("UnitFrame_" + side.Name, 44, 10, (pen, box) => DrawHealthBarFrame(pen, box, 4, side.Color),
                InterfacePainter.Margins.OnlyLeftAndRight(8)),
            InterfacePainter.MakePicture("UnitFill_" + side.Name, 40, 6, (pen, box) => DrawHealthBarFill(pen, box, 2, side.Color),
                InterfacePainter.Margins.OnlyLeftAndRight(4)),
            InterfacePainter.MakePicture("TowerFrame_" + side.Name, 90, 20, (pen, box) => DrawHealthBarFrame(pen, box, 7, side.Color),
                InterfacePainter.Margins.OnlyLeftAndRight(14)),
            InterfacePainter.MakePicture("TowerFill_" + side.Name, 86, 16, (pen, box) => DrawHealthBarFill(pen, box, 5, side.Color),
                InterfacePainter.Margins.OnlyLeftAndRight(8)),
            InterfacePainter.MakePicture("Gradient_" + side.Name, 64, 64, (pen, box) => DrawGradientPanel(pen, box, side.Color), 18),
            InterfacePainter.MakePicture("Score" + side.Name, 60, 70, (pen, box) => DrawScorePlate(pen, box, side.Color), 24),
        }),
        InterfacePainter.MakePicture("ElixirWell", 64, 30,
            (pen, box) => pen.Line(Round(box, 10), 6, Hue.Ink).Fill(Round(box, 10), Hue.Night.Darken(0.4f), Hue.Night),
            InterfacePainter.Margins.OnlyLeftAndRight(14)),
        InterfacePainter.MakePicture("ElixirPiece", 32, 27, DrawElixirBarPiece, InterfacePainter.Margins.OnlyLeftAndRight(6)),
        InterfacePainter.MakePicture("HandBoard", 64, 240, DrawBoardUnderCards, extendsEdges: true),
        InterfacePainter.MakePicture("CardSelected", 136, 168, DrawSelectionGlow, 32),
        InterfacePainter.MakePicture("ReplaySpeed_Active", 16, 24, (pen, box) => DrawReplaySpeedMark(pen, box, Hue.Green)),
        InterfacePainter.MakePicture("ReplaySpeed_Inactive", 16, 24, (pen, box) => DrawReplaySpeedMark(pen, box, Hue.Dusk)),
    ];

    private static void DrawHealthBarShield(Pen pen, SKRect box, SKColor color)
    {
        SKPath Plate(float inset) => RoundCorners(Polygon(box.Left + inset, box.Top + inset, box.Right - inset, box.Top + inset, box.Right - inset,
            box.MidY + 4, box.MidX, box.Bottom - inset, box.Left + inset, box.MidY + 4), 5);
        SKPath plate = Plate(1.5f);
        pen.DrawShadow(plate, 2, 2).Line(plate, 5, Hue.Ink).Fill(plate, color.Lighten(0.5f), color, color.Darken(0.3f))
            .Line(Plate(6), 1.6f, Hue.White.WithOpacity(0.6f));
    }

    private static void DrawHealthBarFrame(Pen pen, SKRect box, float radius, SKColor color) =>
        pen.Line(Round(box, radius), 4, Hue.Ink).Fill(Round(box, radius), Hue.Night.Darken(0.4f), Hue.Mix(Hue.Night, color, 0.25f));

    private static void DrawHealthBarFill(Pen pen, SKRect box, float radius, SKColor color)
    {
        SKPath fill = Round(box, radius);
        pen.Fill(fill, color.Lighten(0.4f), color, color.Darken(0.18f));
        using (pen.ClipTo(fill)) pen.Fill(Box(box.Left, box.Top + box.Height * 0.12f, box.Width, box.Height * 0.22f), Hue.White.WithOpacity(0.4f));
    }

    private static void DrawGradientPanel(Pen pen, SKRect box, SKColor color)
    {
        SKPath side = Round(box, 13);
        pen.Line(side, 4, Hue.Ink.WithOpacity(0.85f)).Fill(side, color.Lighten(0.12f), color.Darken(0.4f)).DrawHighlight(side, 2, Hue.White.WithOpacity(0.4f));
    }

    private static void DrawScorePlate(Pen pen, SKRect box, SKColor color)
    {
        SKPath plate = Round(box, 16);
        pen.DrawShadow(plate, 4, 4).DrawOutline(plate).Fill(plate, color.Lighten(0.18f), color.Darken(0.12f)).DrawHighlight(plate, 2.6f,
            Hue.White.WithOpacity(0.5f));
    }

    private static void DrawElixirBarPiece(Pen pen, SKRect box)
    {
        SKPath piece = Round(box, 4);
        pen.Fill(piece, Hue.ElixirLight.Darken(0.05f), Hue.Elixir, Hue.Elixir.Darken(0.2f));
        using (pen.ClipTo(piece)) pen.Fill(Box(box.Left, box.Top + 3, box.Width, 6), Hue.White.WithOpacity(0.4f));
        pen.Line(OpenLine(box.Right - 1, box.Top + 2, box.Right - 1, box.Bottom - 2), 1.6f, Hue.Ink.WithOpacity(0.5f));
    }

    /// <summary>
    /// Draws the wooden board below the arena, on which the hand of cards lies. The game repeats the picture horizontally.
    /// </summary>
    private static void DrawBoardUnderCards(Pen pen, SKRect box)
    {
        pen.Fill(box, Hue.Walnut.Lighten(0.1f), Hue.WalnutDark.Darken(0.15f));
        for (int row = 0; row < 4; row++)
            using (pen.At(box.Left, box.Top + 16 + row * 64)) PatternPainter.DrawLatticePattern(pen, Box(0, 0, 64, 64), Hue.Ink.WithOpacity(0.28f));
        pen.DrawWovenBand(Box(box.Left, box.Top, box.Width, 16), Hue.Red.Darken(0.42f), Hue.Brass, Hue.Cream)
            .Fill(Box(box.Left, box.Top, box.Width, 2.5f), Hue.Ink).Fill(Box(box.Left, box.Top + 15, box.Width, 2.5f), Hue.Ink);
    }

    /// <summary>Draws the glow around the selected card.</summary>
    private static void DrawSelectionGlow(Pen pen, SKRect box)
    {
        SKPath card = Round(box.Inset(9), 18);
        for (int i = 3; i >= 1; i--) pen.Line(card, 5 * i, Hue.FromRgb(0xFFF2A8, 0.34f));
        pen.Line(card, 3, Hue.FromRgb(0xFFFBE0));
    }

    private static void DrawReplaySpeedMark(Pen pen, SKRect box, SKColor color)
    {
        SKPath notch = Round(box, 4);
        pen.Line(notch, 5, Hue.Ink).Fill(notch, color.Lighten(0.35f), color);
    }
}
