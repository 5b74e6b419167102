using System.Text;

namespace Wadi.Engine;

/// <summary>An application's fonts. All of them lie on one sheet of distance fields, which serves every size.</summary>
public sealed class Fonts
{
    private const string Folder = "fonts/", List = Folder + "glyphs.txt";

    /// <summary>The texture is still empty.</summary>
    /// <param name="list">The text of the list that belongs to the sheet.</param>
    public Fonts(string list)
    {
        var reader = new GlyphListReader(list);
        (Faces, Texture, Resolution) = (reader.Faces, reader.Texture, reader.Resolution);
        foreach (FontFace face in Faces) face.Fallbacks = [.. Faces.Where(other => other != face)];
    }

    internal Fonts(Application application) : this(Encoding.UTF8.GetString(application.Assets.Read(List)))
    {
        application.Assets.Load(Folder + Texture.Name, Bitmap.DecodeField).Then(operation =>
        {
            if (operation.Result is { } sheet) Fill(sheet);
        });
    }

    /// <summary>With the sheet's pixels, at once: for programs without a running application.</summary>
    public static Fonts ReadAll(string content)
    {
        var fonts = new Fonts(File.ReadAllText(Path.Combine(content, List)));
        fonts.Fill(Bitmap.DecodeField(File.ReadAllBytes(Path.Combine(content, Folder, fonts.Texture.Name))));
        return fonts;
    }

    public IReadOnlyList<FontFace> Faces { get; }
    public Texture Texture { get; }

    /// <summary>Pixels of the sheet for a text of size 1.</summary>
    public float Resolution { get; }

    /// <summary>The font of that name; the first one for a name that nobody knows.</summary>
    public FontFace Find(string? name)
    {
        for (int i = 0; i < Faces.Count; i++) if (Faces[i].Name == name) return Faces[i];
        return Faces[0];
    }

    private void Fill(Bitmap sheet) => Texture.SetPixels(sheet.Pixels, sheet.Width, sheet.Height);
}
