/*
 * Paints the sheet "toys" for the gallery's moving pages and keeps it for the application. Load
 * returns the atlas held in the Shelf, or runs Paint and PaintedSheet the first time. Paint yields
 * the falcon's frames with their second team's caps, then the coin's frames, the pond and the
 * effects. The names it gives must match the frames listed in Clips, which PaintedSheet appends
 * after the pictures.
 */
using Wadi.Engine;
using static Wadi.Client.Shapes;

namespace Wadi.Client;

/// <summary>
/// Painted toys and effect pictures for the gallery's moving pages: a falcon that flaps (clip "Flap", in two teams'
/// colours), a coin that spins (clip "CoinSpin"), a pond, and white puffs, flames, drops and so on, which particles
/// colour as they like.
/// </summary>
internal static class GalleryToys
{
    /// <summary>
    /// The fields are parted by tabs, which an editor must not turn into spaces. The empty last
    /// line makes the text end with a line break.
    /// </summary>
    private const string Clips = """
        clip	Flap	14	pingpong	Falcon0*2 Falcon1 Falcon2 Falcon3*2
        mark	4	Flap
        clip	CoinSpin	14	loop	Coin0 Coin1 Coin2 Coin3 Coin4 Coin5 Coin6 Coin7

        """;

    private static readonly Rgba Ink = Palette.Ink, Gold = Rgba.Hex(0xFFB42A), Feather = Rgba.Hex(0x9A5A38), Down = Rgba.Hex(0xF3D9AE);

    /// <summary>Painted once for each application.</summary>
    private sealed class Shelf
    {
        /// <summary>
        /// Null until the first Load; the sheet is then painted no more for this application.
        /// </summary>
        public Atlas? Toys;
    }

    /// <summary>The sheet with all of them.</summary>
    public static Atlas Load(Application application) =>
        application.Get<Shelf>().Toys ??= PaintedSheet.Load(application, "toys", Paint(), Clips);

    private static IEnumerable<PaintedPart> Paint()
    {
        for (int i = 0; i < 4; i++)
        {
            // The wing's angle in degrees for the four frames: 18, 60, 102 and 144, from raised to
            // lowered.
            float wing = 18 + 42 * i;
            yield return new("Falcon" + i, PaintFalcon(wing, Palette.Red));
            // Must directly follow its falcon: a part with a Variant is listed without a name and
            // laid over the part before it. It holds only cap and eye, on a picture of the same
            // size so that they land in the same place.
            yield return new("", PaintCap(new Painter(112, 96), Palette.Blue)) { Variant = 2 };
        }
        // Half a turn is enough, since both faces look alike. The half step keeps clear of 90
        // degrees, where the width would be 0 and Squeeze would divide by it; the narrowest
        // frames, at 78.75 and 101.25 degrees, still have 0.2 of the width.
        for (int i = 0; i < 8; i++) yield return new("Coin" + i, PaintCoin((i + 0.5f) / 8 * MathF.PI));
        Shape pond = Oval(112, 44);
        yield return new("Pond", new Painter(248, 112).Fill(pond.Grow(9), Rgba.Hex(0xE8B878)).Fill(pond.Grow(3), Ink)
            .Fill(pond, Rgba.Hex(0x14889C), Rgba.Hex(0x3CCAD0)).Fill(Oval(100, 36).Move(0, 5), Rgba.Hex(0x1FA3B8), Rgba.Hex(0x4CD8DA)));
        foreach (PaintedPart part in PaintEffects()) yield return part;
    }

    private static Painter PaintFalcon(float wing, Rgba cap)
    {
        Shape body = Oval(23, 14).Turn(-14).Move(4, 6), head = Disc(13).Move(-17, -7);
        Shape tail = Oval(13, 5.5f).Turn(-24).Move(30, 15);
        // Moved up first, so that the turn goes round the shoulder near the wing's lower end, and
        // only then set onto the body. The far wing trails by 26 degrees.
        Shape near = Oval(11, 25).Move(0, -21).Turn(wing).Move(8, 2), far = Oval(9, 22).Move(0, -19).Turn(wing - 26).Move(2, 0);
        Shape beak = Diamond(15, 10).Move(-30, -4);
        Shape all = body.Or(head).Or(tail).Or(near).Or(far).Or(beak);
        // One ink outline goes round all limbs together, so no lines run between them; only the
        // near wing gets its own, to stand out from the body. The far wing comes first and the
        // head last.
        return PaintCap(new Painter(112, 96).Fill(all.Grow(2.6f), Ink)
            .Fill(far, Darker(Feather, 0.35f)).Fill(far.Inside(tail), Feather).Fill(tail, Darker(Feather, 0.2f))
            .Fill(body, Rgba.Lerp(Feather, Rgba.White, 0.18f), Feather).Fill(Oval(15, 7).Turn(-14).Move(-2, 12), Down)
            .Fill(beak, Gold)
            .Fill(near.Grow(2), Ink).Fill(near, Rgba.Lerp(Feather, Rgba.White, 0.3f), Darker(Feather, 0.1f))
            .Fill(head, Down), cap);
    }

    /// <summary>The falconer's cap in the team's colour, with the eye that looks out under it.</summary>
    private static Painter PaintCap(Painter bird, Rgba color)
    {
        // The disc sits on the head's middle from PaintFalcon, (-17, -7), and is half a unit
        // wider, so it hides the head's edge. Move both together. The tilted box keeps only the
        // crown.
        Shape cap = Disc(13.5f).Move(-17, -7).Inside(Box(40, 20).Turn(12).Move(-15, -19));
        return bird.Fill(cap.Grow(1.6f), Ink).Fill(cap, Rgba.Lerp(color, Rgba.White, 0.3f), color)
            .Fill(Disc(3).Move(-11, -22), Palette.Brass)
            .Fill(Disc(4.4f).Move(-20, -4), Rgba.White).Fill(Disc(2.6f).Move(-21.2f, -3.6f), Ink);
    }

    private static Painter PaintCoin(float angle)
    {
        // The lean shifts rim and face to opposite sides, most when the coin is nearly edge-on,
        // and changes sign past 90 degrees, when the other face comes into view: -2.55 at 78.75
        // degrees, 2.55 at 101.25.
        float width = MathF.Abs(MathF.Cos(angle)), lean = MathF.Sin(angle) * (MathF.Cos(angle) < 0 ? 1 : -1) * 2.6f;
        Shape edge = Oval(15.5f * width + 1.5f, 15.5f).Move(lean, 0), face = Oval(15.5f * width, 15.5f).Move(-lean, 0);
        return new Painter(40, 40).Fill(edge.Or(face).Grow(2.4f), Ink).Fill(edge, Darker(Gold, 0.35f))
            .Fill(face, Rgba.Hex(0xFFE07A), Darker(Gold, 0.08f))
            .Fill(Oval(11 * width, 11).Move(-lean, 0), Darker(Gold, 0.16f)).Fill(Star(8).Squeeze(width).Move(-lean, 0), Rgba.Hex(0xFFEFA8));
    }

    /// <summary>All white with a little shade, to be coloured.</summary>
    private static IEnumerable<PaintedPart> PaintEffects()
    {
        Rgba shade = Rgba.Hex(0xCFC2C8);
        Shape[] puffs =
        [
            Disc(15).Move(-9, 6).Or(Disc(13).Move(12, 8)).Or(Disc(14).Move(4, -9)).Or(Disc(9).Move(-15, -8)),
            Disc(17).Move(1, 1).Or(Disc(10).Move(-16, 7)).Or(Disc(11).Move(16, 5)).Or(Disc(9).Move(-4, -16)),
        ];
        // The white is the same puff, 3.5 smaller and moved up and left, so the shade shows 6.5
        // wide below but only 0.5 above.
        for (int i = 0; i < puffs.Length; i++)
            yield return new("Puff" + i, new Painter(60, 60).Fill(puffs[i], shade).Fill(puffs[i].Grow(-3.5f).Move(-1.5f, -3), Rgba.White));
        yield return new("Flame", new Painter(40, 56).Fill(Drop(16, 34).Move(0, 9), Rgba.White));
        yield return new("Drop", new Painter(28, 48).Fill(Drop(11, 29).Move(0, 9), shade, Rgba.White).Fill(Disc(3).Move(-3.5f, 8), Rgba.White));
        yield return new("Streak", new Painter(16, 64).Fill(Oval(5, 29).Move(0, 0), Rgba.White));
        yield return new("Twinkle", new Painter(64, 64).Fill(Oval(30, 4.5f).Or(Oval(4.5f, 30)).Or(Disc(8)), Rgba.White).Shine(22));
        yield return new("Bolt", PaintBolt());
        yield return new("Dash", new Painter(32, 16).Fill(Box(24, 10, 5), Rgba.White));
        // The boxes are wider than the part, so the rope has no ends. The strands lie 16 apart,
        // half the part's width, and stay evenly spaced when it is repeated.
        yield return new("Rope", new Painter(32, 16).Fill(Box(60, 13), Ink).Fill(Box(60, 9), Gold, Darker(Gold, 0.25f))
            .Fill(Box(3, 20).Turn(35).Move(-8, 0).Inside(Box(60, 9)), Darker(Gold, 0.5f)).Fill(Box(3, 20).Turn(35).Move(8, 0).Inside(Box(60, 9)), Darker(Gold, 0.5f)));
    }

    /// <summary>A white core in a wide glow, the same all along.</summary>
    private static Painter PaintBolt()
    {
        var bolt = new Painter(8, 64);
        // From the widest and faintest band to the narrowest, 55.2 down to 4.6 units. They overlap
        // in the middle, where the light adds up.
        for (int i = 12; i > 0; i--) bolt.Fill(Box(40, i * 4.6f), Rgba.White.WithAlpha(0.02f + 0.11f / i));
        return bolt.Fill(Box(40, 7), Rgba.White);
    }

    private static Rgba Darker(Rgba color, float by) => Rgba.Lerp(color, Ink, by);
}
