using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>Draws small parts that show a number or a state: drops, stars, badges and upgrade arrows.</summary>
internal static class BadgePainter
{
    public static IEnumerable<LazyPicture> AllPictures =>
    [
        InterfacePainter.MakePicture("Elixir", 40, 52, (pen, box) => DrawElixirDrop(pen, box.MidX, box.Bottom - 20, 19)),
        InterfacePainter.MakePicture("LevelStar", 50, 50, (pen, box) => DrawLevelBadge(pen, box, Hue.Brass)),
        .. InterfacePainter.MakePicture("LevelStarRed", 42, 42, (pen, box) => DrawLevelBadge(pen, box, Hue.Player)).WithAliases("UnitLevel_Red"),
        .. InterfacePainter.MakePicture("LevelStarBlue", 42, 42, (pen, box) => DrawLevelBadge(pen, box, Hue.Opponent)).WithAliases("UnitLevel_Blue"),
        .. InterfacePainter.MakePicture("BadgeRed", 28, 28, (pen, box) => DrawAlertBadge(pen, box, Hue.Red)).WithAliases("Alert_Red"),
        .. InterfacePainter.MakePicture("BadgeGreen", 28, 28, (pen, box) => DrawAlertBadge(pen, box, Hue.Green)).WithAliases("Alert_Green"),
        InterfacePainter.MakePicture("Tag", 48, 24, DrawRedLabel, InterfacePainter.Margins.OnlyLeftAndRight(14)),
        .. InterfacePainter.MakePicture("UpgradeBlue", 26, 30, (pen, box) => DrawUpgradeArrow(pen, box, Hue.FromRgb(0x9CD0FF), Hue.Blue))
            .WithAliases("MeterArrow_A"),
        .. InterfacePainter.MakePicture("UpgradeGreen", 26, 30, (pen, box) => DrawUpgradeArrow(pen, box, Hue.FromRgb(0xC8FF7A), Hue.Green))
            .WithAliases("MeterArrow_B"),
        InterfacePainter.MakePicture("StarOn", 22, 22, (pen, box) => pen.DrawOutline(Star(11, 11, 10), 2).Fill(Star(11, 11, 10), Hue.BrassLight, Hue.Brass)),
        InterfacePainter.MakePicture("StarOff", 22, 22, (pen, box) => pen.DrawOutline(Star(11, 11, 10), 2).Fill(Star(11, 11, 10), Hue.Dusk)),
        InterfacePainter.MakePicture("Online", 14, 14, (pen, box) => pen.Fill(Disc(7, 7, 6), Hue.Green.Lighten(0.2f), Hue.Green)),
    ];

    private static void DrawElixirDrop(Pen pen, float x, float y, float radius)
    {
        SKPath drop = WaterDrop(x, y, radius);
        pen.DrawShadow(drop, 3, 2.5f, 0.4f).Line(drop, radius * 0.3f, Hue.Ink).Fill(drop, Hue.ElixirLight, Hue.Elixir, Hue.Elixir.Darken(0.24f));
        using (pen.ClipTo(drop)) pen.Fill(Disc(x + radius * 0.1f, y + radius * 0.95f, radius * 0.62f), Hue.ElixirLight.WithOpacity(0.35f));
        pen.Fill(Disc(x - radius * 0.42f, y - radius * 0.46f, radius * 0.17f), Hue.White.WithOpacity(0.85f));
    }

    private static void DrawLevelBadge(Pen pen, SKRect box, SKColor color)
    {
        float radius = box.Width / 2;
        SKPath star = Star(box.MidX, box.MidY, radius);
        pen.DrawShadow(star, 3, 2.5f, 0.4f).Line(star, 5, Hue.Ink).Fill(star, color.Lighten(0.55f), color, color.Darken(0.3f))
            .Line(Star(box.MidX, box.MidY, radius * 0.78f), 1.6f, Hue.White.WithOpacity(0.55f));
    }

    private static void DrawAlertBadge(Pen pen, SKRect box, SKColor color)
    {
        SKPath badge = Disc(box.MidX, box.MidY, box.Width / 2 - 1);
        pen.DrawShadow(badge, 2, 2, 0.4f).Line(badge, 5, Hue.Ink).Fill(badge, color.Lighten(0.25f), color).DrawHighlight(badge, 2, Hue.White.WithOpacity(0.5f));
    }

    private static void DrawRedLabel(Pen pen, SKRect box)
    {
        SKPath tag = Round(box, 8);
        pen.Line(tag, 5, Hue.Ink).Fill(tag, Hue.Red.Lighten(0.25f), Hue.Red).DrawHighlight(tag, 2, Hue.White.WithOpacity(0.5f));
    }

    private static void DrawUpgradeArrow(Pen pen, SKRect box, SKColor light, SKColor main)
    {
        SKPath arrow = Arrow(box.MidX, box.MidY, 12, 14);
        pen.Line(arrow, 5, Hue.Ink).Fill(arrow, light, main);
    }
}
