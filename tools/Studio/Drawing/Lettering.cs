using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// Outlines of letters in the game's display font, for the title; all other text is written by the game itself.
/// </summary>
internal static class Lettering
{
    private static readonly Lazy<SKTypeface> Font = new(() => SKTypeface.FromFile(Path.Combine(Project.Root, "content", "fonts",
        "Lalezar_400Regular.ttf")));

    /// <summary>The letters side by side from x = 0, standing on y = 0.</summary>
    public static SKPath Outline(string letters, float size)
    {
        using SKFont font = At(size);
        return font.GetTextPath(letters);
    }

    public static SKFont At(float size) => new(Font.Value, size) { Subpixel = true, Hinting = SKFontHinting.None };
}
