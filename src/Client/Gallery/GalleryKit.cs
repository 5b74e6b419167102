/*
 * Paints the gallery's interface parts in code and hands them to the application's atlases as one
 * sheet called "gallery". Load is the way in: it passes on Paint, whose iterator draws a part only
 * when PaintedSheet asks for it and copies it onto the sheet. Parts are built from shapes in
 * layers, so within a chain of calls a later one covers the earlier ones. Sizes and margins are in
 * units, which Painter and PaintedSheet turn into pixels at Painter.Density. The colours are
 * public because other gallery code, such as GalleryScreen's title, uses them too.
 */
using System.Numerics;
using Wadi.Engine;
using static Wadi.Client.Shapes;

namespace Wadi.Client;

/// <summary>
/// The gallery's own sheet of interface parts, painted when it opens. Sliced: Button and Knob with a colour (Green, Blue,
/// Orange, Red, Grey), Panel, Slip, Well, Ribbon, Tab, TabActive. To be coloured: Fill, White, Dot, Glow, Star,
/// Diamond, Arrow. As they are: Coin, Pearl, Cross.
/// </summary>
public static class GalleryKit
{
    public static readonly Rgba
        Ink = Rgba.Hex(0x3A1530), Night = Rgba.Hex(0x4E2148), Walnut = Rgba.Hex(0x8A4A2B), Brass = Rgba.Hex(0xFFC845),
        Cream = Rgba.Hex(0xFFF6E0), Linen = Rgba.Hex(0xFBE6BF), Text = Rgba.Hex(0x5A2A20), Note = Rgba.Hex(0x97613F),
        Green = Rgba.Hex(0x64BC34), Orange = Rgba.Hex(0xFF9A24), Blue = Rgba.Hex(0x3D86EA), Red = Rgba.Hex(0xE4473F),
        Grey = Rgba.Hex(0xA89A94), Teal = Rgba.Hex(0x14B8B4);

    /// <summary>
    /// Must stay below the colour fields: static fields are set in the order they are written, so
    /// above them this array would hold default colours. A name here becomes the ending of a Button
    /// and of a Knob part.
    /// </summary>
    private static readonly (string Name, Rgba Color)[] Colors =
        [("Green", Green), ("Blue", Blue), ("Orange", Orange), ("Red", Red), ("Grey", Grey)];

    /// <summary>Makes the parts known to the application's atlases, once.</summary>
    public static void Load(Application application)
    {
        // ButtonGreen stands for the whole sheet. If that part is renamed, this check no longer
        // finds it and a further call paints everything again.
        if (application.Atlases.Find("ButtonGreen") != null) return;
        PaintedSheet.Load(application, "gallery", Paint().Select(part => new PaintedPart(part.Name, part.Part) { Margin = part.Margin }));
    }

    private static IEnumerable<(string Name, int Margin, Painter Part)> Paint()
    {
        foreach ((string name, Rgba color) in Colors)
        {
            // The face is 7 units less high than the tile and moved up by half of that, so both
            // tops meet at -26 and the lip shows only below, from 19 to 26.
            yield return ("Button" + name, 24, Tile(Box(58, 52, 15), Box(58, 45, 15).Move(0, -3.5f), color, 72));
            yield return ("Knob" + name, 0, Tile(Disc(24), Disc(21.5f).Move(0, -2.5f), color, 64));
        }
        // A margin of 36 leaves the middle from -20 to 20 to be stretched. The inner notches end
        // just there (34 - 14 = 20) and the studs lie further out, so the carved corners keep
        // their form at any size.
        yield return ("Panel", 36, PaintPanel());
        yield return ("Slip", 14, new Painter(40, 40).Fill(Box(38, 38, 11), Rgba.Hex(0xE3C08E)).Fill(Box(34, 34, 9), Rgba.Hex(0xFFFBEF)));
        yield return ("Well", 14, new Painter(40, 40)
            .Fill(Box(39, 39, 12), Ink).Fill(Box(34, 34, 9.5f), Darker(Night, 0.35f), Night));
        yield return ("Fill", 8, new Painter(24, 24)
            .Fill(Box(24, 24, 7), Rgba.White, Rgba.Hex(0xD0D0D0)).Fill(Box(18, 6, 3).Move(0, -6), Rgba.White));
        yield return ("Ribbon", 28, PaintRibbon());
        yield return ("Tab", 14, PaintTab(Walnut, Rgba.Hex(0x5C2C1E)));
        yield return ("TabActive", 14, PaintTab(Cream, Linen));
        // The box is far larger than the part, so its soft edge falls outside and the whole part
        // is solid.
        yield return ("White", 0, new Painter(8, 8).Fill(Box(20, 20), Rgba.White));
        yield return ("Dot", 0, new Painter(24, 24).Fill(Disc(11), Rgba.White));
        // The light fades evenly to nothing at 31 units, just inside the part's half width of 32.
        yield return ("Glow", 0, new Painter(64, 64).Shine(31));
        yield return ("Star", 0, new Painter(32, 32).Fill(Star(15), Rgba.White));
        yield return ("Diamond", 0, new Painter(16, 24).Fill(Diamond(14, 22), Rgba.White));
        yield return ("Arrow", 0, new Painter(32, 32).Fill(Arrow(15, 19).Grow(4.5f), Ink).Fill(Arrow(15, 19).Grow(1), Rgba.White));
        yield return ("Cross", 0, new Painter(32, 32).Fill(PaintCross(5.2f), Ink).Fill(PaintCross(2), Rgba.White));
        yield return ("Coin", 0, PaintCoin());
        yield return ("Pearl", 0, new Painter(40, 40).Shade(Disc(16), 2, 3, 0.35f)
            .Fill(Disc(18), Ink).Fill(Disc(15.5f), Rgba.White, Rgba.Hex(0xD9B8E8)).Fill(Disc(4).Move(-5, -6), Rgba.White));
    }

    /// <summary>Every button is a clay tile: ink edge, dark lip, bright face, light along its top.</summary>
    private static Painter Tile(Shape all, Shape face, Rgba color, int size) => new Painter(size, size)
        .Shade(all, 4, 4, 0.38f)
        .Fill(all.Grow(3), Ink)
        .Fill(all, Darker(color, 0.42f))
        .Fill(face, Rgba.Lerp(color, Rgba.White, 0.26f), Darker(color, 0.07f))
        .Rim(face, 2.6f, 0.75f);

    /// <summary>A walnut frame with an inlaid brass line and studs round woven linen.</summary>
    private static Painter PaintPanel()
    {
        Shape outer = Plaque(90, 90, 15), inner = Plaque(68, 68, 14);
        Painter panel = new Painter(112, 112)
            .Shade(outer, 6, 6, 0.4f)
            .Fill(outer.Grow(3), Ink)
            .Fill(outer, Rgba.Hex(0xB8703F), Rgba.Hex(0x5C2C1E))
            .Rim(outer, 2.5f, 0.35f)
            .Line(Plaque(77, 77, 15), 2.6f, Brass)
            .Fill(inner.Grow(1.8f), Ink)
            .Fill(inner, Cream, Linen);
        foreach ((int x, int y) in new[] { (-1, -1), (1, -1), (-1, 1), (1, 1) })
            panel.Fill(Disc(8.5f).Move(x * 40, y * 40), Ink).Fill(Disc(6.5f).Move(x * 40, y * 40), Brass)
                .Fill(Disc(2).Move(x * 40 - 2, y * 40 - 2.4f), Rgba.White);
        return panel;
    }

    /// <summary>A woven band; the ends hang a little lower, folded behind it.</summary>
    private static Painter PaintRibbon()
    {
        // The band covers -26 to 18 and the tails -15 to 23, so 5 units of tail show below it and
        // 14 at either side.
        Shape band = Box(84, 44, 5).Move(0, -4), tails = Box(112, 38, 3).Move(0, 4);
        return new Painter(124, 64)
            .Shade(tails, 4, 4, 0.35f)
            .Fill(tails.Grow(3), Ink).Fill(tails, Darker(Red, 0.45f))
            .Fill(band.Grow(3), Ink).Fill(band, Rgba.Lerp(Red, Rgba.White, 0.2f), Darker(Red, 0.14f))
            .Fill(Box(84, 3).Move(0, -20), Brass).Fill(Box(84, 3).Move(0, 11), Brass).Fill(Box(84, 2).Move(0, 15), Cream);
    }

    private static Painter PaintTab(Rgba top, Rgba bottom)
    {
        // The tab reaches from -22 to 38 while the part ends at 24, so its lower corners are cut
        // off and the foot stays open.
        Shape tab = Box(42, 60, 10).Move(0, 8);
        return new Painter(48, 48).Fill(tab.Grow(2.6f), Ink).Fill(tab, top, bottom).Rim(tab, 2.4f, 0.4f);
    }

    private static Painter PaintCoin()
    {
        Rgba gold = Rgba.Hex(0xFFB42A);
        return new Painter(40, 40).Shade(Disc(16), 2, 3, 0.35f)
            .Fill(Disc(18), Ink).Fill(Disc(15.5f), Rgba.Hex(0xFFE07A), Darker(gold, 0.1f)).Line(Disc(11.5f), 1.8f, Darker(gold, 0.2f))
            .Fill(Star(7.5f), Darker(gold, 0.25f)).Fill(Star(7).Move(0, -0.8f), Rgba.Hex(0xFFEFA8));
    }

    private static Shape PaintCross(float thickness) => at =>
    {
        Vector2 turned = new Vector2(at.X - at.Y, at.X + at.Y) * 0.70710678f;
        return Box(16, 0).Or(Box(0, 16))(turned) - thickness;
    };

    /// <summary>
    /// Mixes towards Ink rather than black: 0 keeps the colour, 1 gives Ink.
    /// </summary>
    private static Rgba Darker(Rgba color, float by) => Rgba.Lerp(color, Ink, by);
}
