using System.Globalization;

namespace Wadi.Engine;

/// <summary>An application's fonts. All of them lie on one sheet of distance fields, which serves every size.</summary>
public sealed class Fonts
{
    private const string Folder = "fonts/";

    private readonly List<FontFace> _faces = [];

    /// <summary>From the text of the list that belongs to the sheet. The texture is still empty.</summary>
    public Fonts(string list)
    {
        foreach (string line in list.Split('\n')) if (line.Length > 0) Read(line.Split('\t'));
        for (int i = 0; i < _faces.Count; i++) _faces[i].Fallback = _faces[(i + 1) % _faces.Count];
        if (Texture == null) throw new FormatException("the list of glyphs names no sheet");
    }

    internal Fonts(Application application) : this(System.Text.Encoding.UTF8.GetString(application.Assets.Read(Folder + "glyphs.txt")))
    {
        application.Assets.Load(Folder + Texture.Name, GlyphSheet.Decode).Then(operation =>
        {
            if (operation.Result is { } sheet) Fill(sheet);
        });
    }

    /// <summary>With the sheet's pixels, at once: for programs without a running application.</summary>
    public static Fonts ReadAll(string content)
    {
        var fonts = new Fonts(File.ReadAllText(Path.Combine(content, Folder, "glyphs.txt")));
        fonts.Fill(GlyphSheet.Decode(File.ReadAllBytes(Path.Combine(content, Folder, fonts.Texture.Name))));
        return fonts;
    }

    public IReadOnlyList<FontFace> Faces => _faces;
    public Texture Texture { get; private set; } = null!;

    /// <summary>Pixels of the sheet for a text of size 1.</summary>
    public float Resolution { get; private set; }

    /// <summary>The font of that name; the first one for a name that nobody knows.</summary>
    public FontFace Find(string? name)
    {
        foreach (FontFace face in _faces) if (face.Name == name) return face;
        return _faces[0];
    }

    private void Fill(GlyphSheet sheet) => Texture.SetPixels(sheet.Pixels, sheet.Width, sheet.Height);

    /// <summary>content/README.md describes the lines.</summary>
    private void Read(string[] cells)
    {
        switch (cells[0])
        {
            case "sheet":
                Texture = new(cells[1], (int)Number(cells[2]), (int)Number(cells[3]), TextureKind.DistanceField);
                Resolution = Number(cells[4]);
                break;
            case "font":
                _faces.Add(new(cells[1], Number(cells[2]), Number(cells[3]), Number(cells[4]), Number(cells[5])));
                break;
            case "glyph":
                _faces[^1].Add(Code(cells[1]), ReadGlyph(cells));
                break;
            case "join":
                _faces[^1].AddJoin([.. cells[2].Split(' ').Select(Code)], Code(cells[1]));
                break;
            case "kern":
                _faces[^1].AddKerning([.. cells.Skip(1).Select(cell => Number(cell) / Resolution)]);
                break;
            default:
                throw new FormatException($"'{cells[0]}' is no line of a list of glyphs");
        }
    }

    private Glyph ReadGlyph(string[] cells)
    {
        float advance = Number(cells[2]) / Resolution;
        int before = (int)Number(cells[3]), after = (int)Number(cells[4]);
        if (cells.Length < 11) return new(default, default, advance, before, after);
        float x = Number(cells[5]), y = Number(cells[6]), width = Number(cells[7]), height = Number(cells[8]), left = Number(cells[9]), top = Number(cells[10]);
        return new(
            new(left / Resolution, (-top - height) / Resolution, width / Resolution, height / Resolution),
            new(x / Texture.Width, y / Texture.Height, width / Texture.Width, height / Texture.Height),
            advance, before, after);
    }

    private static char Code(string cell) => (char)int.Parse(cell, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
    private static float Number(string cell) => float.Parse(cell, NumberStyles.Float, CultureInfo.InvariantCulture);
}
