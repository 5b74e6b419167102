using System.Numerics;

namespace Wadi.Engine;

/// <summary>How a text looks. Lengths are in the units of the label; made once and shared: <c>Title with { Size = 20 }</c>.</summary>
public sealed record TextStyle
{
    /// <summary>The font's name; the first font of the sheet when there is none.</summary>
    public string? Font { get; init; }
    public float Size { get; init; } = 20;
    public Rgba Color { get; init; } = Rgba.White;

    /// <summary>The colour at the baseline where the letters pass from one to another, from the height of capitals down.</summary>
    public Rgba? LowerColor { get; init; }

    /// <summary>The width of the stroke round the letters, half of which is visible; at most a third of the text's size.</summary>
    public float Outline { get; init; }
    public Rgba OutlineColor { get; init; } = Rgba.Black;

    /// <summary>How far below the outline is repeated, as the side of a thick letter.</summary>
    public float Drop { get; init; }

    /// <summary>A shadow with an edge that fades over <see cref="ShadowBlur"/>; none while its colour is clear.</summary>
    public Rgba ShadowColor { get; init; } = Rgba.None;
    public Vector2 ShadowOffset { get; init; } = new(0, -2);
    public float ShadowBlur { get; init; } = 2;

    /// <summary>From line to line, as a share of what the font asks for.</summary>
    public float LineSpacing { get; init; } = 1;
}
