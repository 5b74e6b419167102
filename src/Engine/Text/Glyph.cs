namespace Wadi.Engine;

/// <summary>One drawn letter of a font. Lengths are shares of the text's size.</summary>
/// <param name="Font">The one that it comes from, which may be lending it to another.</param>
/// <param name="Place">From the pen on the baseline, y up, with the margin that a distance field needs on every side.</param>
/// <param name="Uv">Where it lies on the sheet of glyphs.</param>
/// <param name="Advance">How far the pen moves on.</param>
/// <param name="KerningRow">Where the font's table tells how close others stand on its right; 0 for nowhere.</param>
/// <param name="KerningColumn">The same for those on its left.</param>
public sealed record Glyph(FontFace? Font, Rect Place, Rect Uv, float Advance, int KerningRow, int KerningColumn)
{
    /// <summary>A space, or something else that leaves no mark.</summary>
    public bool IsEmpty => Place.Width <= 0;
}
