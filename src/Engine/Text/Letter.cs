namespace Wadi.Engine;

/// <summary>One sign of a text on its way from what was written to what is drawn. Lengths are shares of the text's size.</summary>
internal struct Letter
{
    public char Code;

    /// <summary>Which of the text's looks it has: see <see cref="TextMarkup"/>.</summary>
    public ushort Look;

    /// <summary>Odd where the line runs to the left, even where it runs to the right.</summary>
    public byte Level;

    /// <summary>Whether an Arabic letter is tied to the one before it.</summary>
    public bool IsJoined;

    /// <summary>Where it began in the text as written, and how many characters of it have gone into it.</summary>
    public int Origin, Length;

    public Glyph Glyph;

    /// <summary>How far the pen moves on, and how much closer the letter stands to the one read before it.</summary>
    public float Advance, Kerning;

    /// <summary>Where the pen stood, from the left end of the text.</summary>
    public float X;

    public readonly bool IsRightToLeft => (Level & 1) != 0;
}
