namespace Wadi.Client.Ui;

/// <summary>
/// RGB values of the colours that the interface shares with its pictures. The picture generator in <c>tools/Studio</c> compiles this file
/// too. After a change, render all pictures that contain the colour.
/// </summary>
public static class ColorValues
{
    public const int
        Ink = 0x3A1530, Night = 0x4E2148, Dusk = 0x6E3560,
        WalnutLight = 0xB8703F, Walnut = 0x8A4A2B, WalnutDark = 0x5C2C1E,
        Brass = 0xFFC845, Cream = 0xFFF6E0, Linen = 0xFBE6BF,
        Green = 0x64BC34, Orange = 0xFF9A24, Blue = 0x3D86EA, Red = 0xE4473F, Elixir = 0x14B8B4,
        PageTop = 0x9A3F5E, PageMiddle = 0x6E2E62, PageBottom = 0x4A2156,
        Player = 0xE8413F, Opponent = 0x3A7CF0;
}
