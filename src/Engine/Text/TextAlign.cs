namespace Wadi.Engine;

/// <summary>Where the lines stand that are shorter than their text's width. A text starts left, and right if it is Arabic.</summary>
public enum TextAlign { Start, Center, End, Left, Right }
