using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Wadi.Glyphs;

/// <summary>Draws the distance fields of all glyphs, packs them into one atlas and writes the list with their positions.</summary>
internal static class GlyphAtlasWriter
{
    private const int AtlasWidthPixels = 2560;

    /// <summary>Creates the glyph atlas and its list in a folder.</summary>
    /// <returns>Text with the number of glyphs and the size of the atlas.</returns>
    public static string WriteAtlas(FontFile[] fonts, string folder)
    {
        var entries = new List<CharacterEntry>[fonts.Length];
        var drawings = new Dictionary<(FontFile, string), GlyphDrawing>();
        for (int i = 0; i < fonts.Length; i++)
        {
            FontFile font = fonts[i];
            entries[i] = [.. CharacterSet.GetNonArabicCharacters(font).Concat(CharacterSet.GetArabicLetters(font))
                .Select(one => CreateEntry(font, one.Code, one.Text, []))];
            entries[i].AddRange(CharacterSet.GetLigatures(font).Select(one => CreateEntry(font, one.Code, one.Text, one.Replaces)));
            // Glyph 0 of a font file is the box for missing characters.
            entries[i].Add(new('\uFFFD', "", [new(0, 0, 0)], font.Shape("\uFFFF").Advance));
            foreach (CharacterEntry entry in entries[i]) drawings.TryAdd((font, entry.ShapeKey), new(font, entry.Glyphs));
        }
        Parallel.ForEach(drawings.Values, drawing => drawing.Field = DistanceField.Create(drawing.Font, drawing.Glyphs));
        int height = ArrangeGlyphs([.. drawings.Values.Where(drawing => drawing.Field.Width > 0)]);
        WriteAtlasPicture(drawings.Values, height, Path.Combine(folder, "glyphs.png"));

        var list = new StringBuilder();
        AddLine(list, "sheet", "glyphs.png", AtlasWidthPixels, height, FontFile.TexelsPerEm);
        for (int i = 0; i < fonts.Length; i++)
        {
            FontFile font = fonts[i];
            AddLine(list, "font", font.Name, font.LineHeight, font.CapHeight, font.ArabicBaselineRise);
            KerningTable kerning = KerningTable.Create(font);
            foreach (CharacterEntry entry in entries[i].OrderBy(entry => entry.Code))
            {
                GlyphDrawing drawing = drawings[(font, entry.ShapeKey)];
                DistanceField field = drawing.Field;
                object[] metrics = [ToHex(entry.Code), ToHundredthsOfTexel(entry.Advance), kerning.GetRowNumber(entry.Code),
                    kerning.GetColumnNumber(entry.Code)];
                if (field.Width == 0) AddLine(list, "glyph", metrics);
                else AddLine(list, "glyph", [.. metrics, drawing.X, drawing.Y, field.Width, field.Height, field.Left, field.Top]);
                if (entry.ReplacedLetterCodes.Length > 0) AddLine(list, "join", [ToHex(entry.Code), .. entry.ReplacedLetterCodes.Select(ToHex)]);
            }
            for (int row = 0; row < kerning.Rows.Count; row++)
                for (int column = 0; column < kerning.Rows[row].Length; column++)
                    if (kerning.Rows[row][column] != 0) AddLine(list, "kern", row + 1, column + 1, ToHundredthsOfTexel(kerning.Rows[row][column]));
        }
        File.WriteAllText(Path.Combine(folder, "glyphs.txt"), list.ToString());
        return $"{entries.Sum(font => font.Count)} glyphs, {drawings.Count} drawings on {AtlasWidthPixels} x {height}";
    }

    private static CharacterEntry CreateEntry(FontFile font, char code, string text, char[] replaces)
    {
        (ShapedGlyph[] parts, float advance) = font.Shape(text);
        return new(code, text, parts, advance) { ReplacedLetterCodes = replaces };
    }

    /// <summary>Arranges the glyphs in rows, the tallest first. Returns the height of the atlas.</summary>
    private static int ArrangeGlyphs(GlyphDrawing[] drawings)
    {
        int x = 0, y = 0, shelf = 0;
        foreach (GlyphDrawing drawing in drawings.OrderByDescending(drawing => drawing.Field.Height).ThenByDescending(drawing => drawing.Field.Width))
        {
            if (x + drawing.Field.Width > AtlasWidthPixels) (x, y, shelf) = (0, y + shelf, 0);
            (drawing.X, drawing.Y) = (x, y);
            x += drawing.Field.Width;
            shelf = Math.Max(shelf, drawing.Field.Height);
        }
        return y + shelf;
    }

    private static void WriteAtlasPicture(IEnumerable<GlyphDrawing> drawings, int height, string path)
    {
        using var sheet = new SKBitmap(new SKImageInfo(AtlasWidthPixels, height, SKColorType.Gray8, SKAlphaType.Opaque));
        Span<byte> pixels = sheet.GetPixelSpan();
        pixels.Clear();
        foreach (GlyphDrawing drawing in drawings)
            for (int row = 0; row < drawing.Field.Height; row++)
                drawing.Field.Texels.AsSpan(row * drawing.Field.Width, drawing.Field.Width).CopyTo(pixels[((drawing.Y + row) * sheet.RowBytes + drawing.X)..]);
        using SKData data = sheet.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(path, data.ToArray());
    }

    private static int ToHundredthsOfTexel(float length) => (int)MathF.Round(length * 100);
    private static string ToHex(char code) => ((int)code).ToString("X4", CultureInfo.InvariantCulture);

    private static void AddLine(StringBuilder atlasText, string kind, params object[] values)
    {
        atlasText.Append(kind);
        foreach (object cell in values)
            atlasText.Append('\t').Append(cell is float number ? MathF.Round(number, 4).ToString(CultureInfo.InvariantCulture)
                : Convert.ToString(cell, CultureInfo.InvariantCulture));
        atlasText.Append('\n');
    }

    /// <summary>Character of a font with the glyphs that show it. Advance is the width in texels.</summary>
    private sealed record CharacterEntry(char Code, string Text, ShapedGlyph[] Glyphs, float Advance)
    {
        /// <summary>Codes of the letters that a ligature replaces. Empty for all other characters.</summary>
        public char[] ReplacedLetterCodes { get; init; } = [];

        /// <summary>Key of the glyphs that this character consists of. Characters with equal keys share one place in the atlas.</summary>
        public string ShapeKey => string.Join(' ', Glyphs);
    }

    /// <summary>Distance field of one or more glyphs, with its position in the atlas.</summary>
    private sealed class GlyphDrawing(FontFile font, ShapedGlyph[] parts)
    {
        public readonly FontFile Font = font;
        public readonly ShapedGlyph[] Glyphs = parts;
        public DistanceField Field = DistanceField.Empty;
        public int X, Y;
    }
}
