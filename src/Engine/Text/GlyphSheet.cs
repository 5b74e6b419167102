using StbImageSharp;

namespace Wadi.Engine;

/// <summary>The decoded sheet of glyphs: one byte a pixel.</summary>
internal sealed record GlyphSheet(int Width, int Height, byte[] Pixels)
{
    public static GlyphSheet Decode(byte[] file)
    {
        ImageResult image = ImageResult.FromMemory(file, ColorComponents.Grey);
        return new(image.Width, image.Height, image.Data);
    }
}
