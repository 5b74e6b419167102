using Wadi.Client.Ui;

namespace Wadi.Studio;

/// <summary>Pattern on a surface: rows of stones, horizontal planks, vertical boards, shingles, or the facets of a cut gem.</summary>
public enum Pattern : byte { None, Stones, Planks, Boards, Shingles, Facets }

/// <summary>
/// Material of a part: its colour (0xRRGGBB or one of the team colours), and from 0 to 1 its gloss, its share of metal and its own light.
/// </summary>
public readonly record struct Material(int Color, float Gloss = 0.25f, float Metal = 0, float Glow = 0, Pattern Pattern = Pattern.None)
{
    /// <summary>Special values for Color. They are replaced by the colours of the player who owns the figure.</summary>
    public const int TeamColor = -1, DarkTeamColor = -2, LightTeamColor = -3;

    public static readonly Material Gold = new(0xFFC02E, 0.6f, 0.72f), PaleGold = new(0xFFD65A, 0.7f, 0.65f), Steel = new(0xAAB8D2, 0.5f, 0.6f),
        Wood = new(0x9C6233, 0.25f, Pattern: Pattern.Planks), DarkWood = new(0x6B3F20), Leather = new(0x8A5230),
        Sand = new(0xF0CF94, 0.1f), Plaster = new(0xFFE9C4, 0.1f), Cream = new(0xFFF3DC, 0.2f), White = new(0xFFFFFF, 0.3f),
        Tile = new(0x16B5B0, 0.5f), Rug = new(0xC8324A, 0.2f), Leaf = new(0x4FA83C, 0.15f), Ink = new(0x1C1526, 0.4f);

    public static implicit operator Material(int color) => new(color);
}

/// <summary>The three shades of a player's colour.</summary>
public readonly record struct TeamColors(int Main, int Dark, int Light)
{
    public static readonly TeamColors Red = new(ColorValues.Player, 0xA81E36, 0xFFA28C),
        Blue = new(ColorValues.Opponent, 0x2350B4, 0x9CCBFF);

    public int GetActualColor(int materialColor) => materialColor switch
    {
        Material.TeamColor => Main,
        Material.DarkTeamColor => Dark,
        Material.LightTeamColor => Light,
        _ => materialColor,
    };
}
