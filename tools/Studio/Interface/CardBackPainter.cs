using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Draws the backs of cards, glowing card frames, and the frame of the mirror card, through which another card is visible.
/// </summary>
internal static class CardBackPainter
{
    public static IEnumerable<LazyPicture> AllPictures =>
    [
        InterfacePainter.MakePicture("Card_Gen_Back", CardFramePainter.Width, CardFramePainter.Height,
            (pen, box) => DrawCardBack(pen, box, 0, Hue.FromRgb(0x8A4FB8), Hue.FromRgb(0x4E2470), Hue.Brass)),
        InterfacePainter.MakePicture("Card_Legendary_Back", CardFramePainter.Width, CardFramePainter.Height, (pen, box) =>
            DrawCardBack(pen, box, 3, Hue.FromRgb(0x7CEFF2), Hue.FromRgb(0x1D7FA8), Hue.White)),
        InterfacePainter.MakePicture("Card_MagicMirror_Frame", CardFramePainter.Width, CardFramePainter.Height, DrawMirrorCardFrame),
        InterfacePainter.MakePicture("Card_RareGlow", CardFramePainter.Width, CardFramePainter.Height, (pen, box) => DrawGlowingCardFrame(pen, box, 1)),
        InterfacePainter.MakePicture("Card_EpicGlow", CardFramePainter.Width, CardFramePainter.Height, (pen, box) => DrawGlowingCardFrame(pen, box, 2)),
        InterfacePainter.MakePicture("Card_Legendary", CardFramePainter.Width, CardFramePainter.Height, (pen, box) => DrawGlowingCardFrame(pen, box, 3)),
    ];

    private static void DrawCardBack(Pen pen, SKRect box, int rarity, SKColor top, SKColor bottom, SKColor line)
    {
        SKPath card = CardFramePainter.GetCardOutline(box, rarity), inner = CardFramePainter.GetCardOutline(box, rarity, 9);
        pen.DrawShadow(card, 4, 4, 0.42f).DrawOutline(card).Fill(card, Hue.Cream, Hue.Linen.Darken(0.1f)).DrawHighlight(card, 2.4f, Hue.White)
            .Line(inner, 3, Hue.Ink).Fill(inner, top, bottom).DrawStarLattice(inner, 28, line.WithOpacity(0.4f)).Line(inner, 1.4f, line.WithOpacity(0.8f));
        SKPath star = Star(box.MidX, box.MidY + (rarity == 3 ? 6 : 0), 27);
        pen.DrawShadow(star, 3, 3).DrawOutline(star).Fill(star, line.Lighten(0.6f), line, line.Darken(0.22f)).DrawHighlight(star, 2.2f,
            Hue.White.WithOpacity(0.8f))
            .Line(Star(box.MidX, box.MidY + (rarity == 3 ? 6 : 0), 19), 1.8f, bottom.WithOpacity(0.5f));
    }

    private static void DrawMirrorCardFrame(Pen pen, SKRect box)
    {
        SKPath outer = CardFramePainter.GetCardOutline(box, 2), glass = Oval(box.MidX, box.MidY, 45, 60);
        using (pen.ClipTo(Rectangle(box.Inset(-40)).Subtract(glass)))
        {
            pen.DrawShadow(outer, 4, 4, 0.42f).DrawOutline(outer).Fill(outer, Hue.FromRgb(0x9C6ADC), Hue.FromRgb(0x4E2C92))
                .DrawHighlight(outer, 2.4f, Hue.White.WithOpacity(0.6f))
                .DrawStarLattice(outer, 26, Hue.White.WithOpacity(0.2f));
            pen.Line(glass, 17, Hue.Ink).Line(glass, 12, Hue.FromRgb(0xC9D8EE)).Line(glass, 4, Hue.White);
        }
        pen.Line(glass, 3, Hue.Ink);
        for (int i = 0; i < 8; i++)
        {
            float angle = i * MathF.PI / 4;
            SKPath pearl = Disc(box.MidX + 49 * MathF.Sin(angle), box.MidY - 64 * MathF.Cos(angle), 4.6f);
            pen.Line(pearl, 4, Hue.Ink).Fill(pearl, Hue.White, Hue.FromRgb(0xE6C8F0));
        }
    }

    /// <summary>Draws the frame of a rarity with a glow in the same colour.</summary>
    private static void DrawGlowingCardFrame(Pen pen, SKRect box, int rarity)
    {
        SKPath card = CardFramePainter.GetCardOutline(box, rarity);
        using (pen.ClipTo(Rectangle(box.Inset(-40)).Subtract(CardFramePainter.GetCardOutline(box, rarity, 7))))
            for (int i = 4; i >= 1; i--) pen.Line(card, 6 + 5 * i, CardFramePainter.RarityColors[rarity].Light.WithOpacity(0.24f));
        CardFramePainter.DrawCardFrame(pen, box, rarity);
    }
}
