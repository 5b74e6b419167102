namespace Wadi.Engine;

/// <summary>One drawn letter of a font. Lengths are shares of the text's size.</summary>
/// <param name="Place">From the pen on the baseline, y up, with the margin that a distance field needs on every side.</param>
/// <param name="Uv">Where it lies on the sheet of glyphs.</param>
/// <param name="Advance">How far the pen moves on.</param>
/// <param name="BeforeOthers">Its row in the font's table of kerning.</param>
/// <param name="AfterOthers">Its column there.</param>
public sealed record Glyph(Rect Place, Rect Uv, float Advance, int BeforeOthers, int AfterOthers)
{
    /// <summary>A space, or something else that leaves no mark.</summary>
    public bool IsEmpty => Place.Width <= 0;
}
