namespace Wadi.Engine;

/// <summary>Where the lines stand that are shorter than their text's width. A text starts left, and right if it is Arabic.</summary>
public enum TextAlign { Start, Center, End, Left, Right }

public static class TextAligns
{
    /// <summary>The same with left and right changed over.</summary>
    public static TextAlign Turned(this TextAlign align) => align switch
    {
        TextAlign.Left => TextAlign.Right,
        TextAlign.Right => TextAlign.Left,
        _ => align,
    };
}
