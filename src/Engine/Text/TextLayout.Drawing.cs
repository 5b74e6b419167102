using System.Numerics;

namespace Wadi.Engine;

public sealed partial class TextLayout
{
    /// <summary>How much wider than it is a letter in bold print is drawn, as a share of the text's size.</summary>
    private const float Boldness = 0.03f;

    /// <summary>One pass over all letters.</summary>
    private readonly record struct Layer(Vector2 Corner, Rgba Upper, Rgba Lower)
    {
        public float Grow { get; init; }
        public float Blur { get; init; }

        /// <summary>Lies over the colours that letters have of their own; only the letters themselves show these.</summary>
        public Rgba? Tint { get; init; }

        /// <summary>What is taken off the colours because the outline below shines already.</summary>
        public Rgba? Below { get; init; }
    }

    /// <summary>How far a drawn letter may reach beyond the text's size.</summary>
    public float Reach => _style.Outline / 2 + _style.Drop + (_style.ShadowColor.A > 0 ? _style.ShadowBlur + _style.ShadowOffset.Length() : 0) + _style.Size / 4;

    /// <summary>
    /// Draws all shadows, then all outlines, then all letters, so that no outline covers a neighbour and joined letters
    /// show no seam.
    /// </summary>
    /// <param name="corner">The text's upper left corner.</param>
    /// <param name="color">Lies over all colours of the letters; its alpha fades the whole text.</param>
    public void Draw(DrawList list, Vector2 corner, Rgba color)
    {
        Update();
        Matrix3x2 place = list.Transform;
        float alpha = list.Alpha, outline = _style.Outline / 2;
        list.Alpha *= color.Alpha;
        color = color with { A = 255 };
        bool fades = list.Alpha < 1, hasRim = outline > 0 || _style.Drop > 0;

        if (_style.ShadowColor.A > 0)
            DrawLayer(list, place, new(corner + _style.ShadowOffset, _style.ShadowColor, _style.ShadowColor) { Grow = outline, Blur = _style.ShadowBlur });
        Rgba rim = _style.OutlineColor;
        // Where the drop and the outline lie over one another they cover as much together as one alone should.
        if (fades && outline > 0 && _style.Drop > 0) rim = rim.Fade((1 - MathF.Sqrt(1 - list.Alpha)) / list.Alpha);
        if (_style.Drop > 0) DrawLayer(list, place, new(corner - new Vector2(0, _style.Drop), rim, rim) { Grow = outline });
        if (outline > 0) DrawLayer(list, place, new(corner, rim, rim) { Grow = outline });
        DrawLayer(list, place, new(corner, _style.Color * color, (_style.LowerColor ?? _style.Color) * color)
        {
            Tint = color,
            Below = fades && hasRim && IsLighter(_style.Color * color, _style.OutlineColor) ? _style.OutlineColor : null,
        });
        (list.Transform, list.Alpha) = (place, alpha);
    }

    private void DrawLayer(DrawList list, Matrix3x2 place, in Layer layer)
    {
        float unit = Unit, resolution = _fonts!.Resolution, spread = Texture.Spread / resolution;
        bool isPlain = layer.Upper == layer.Lower, isClear = list.Alpha < 1 || layer.Upper.A < 255;
        for (int i = 0; i < _lines.Count; i++)
        {
            Line line = _lines[i];
            list.Transform = Snap(place, layer.Corner + new Vector2(line.Left * unit, -(Baseline(line.IsRightToLeft) + i * LineHeight) * unit), out Vector2 start);
            for (int k = line.Start; k < line.End; k++)
            {
                ref Letter letter = ref _letters[k];
                if (letter.Glyph.IsEmpty) continue;
                TextLook look = _markup.Looks[letter.Look];
                Rect at = letter.Glyph.Place, uv = letter.Glyph.Uv;
                if (isClear)
                {
                    float left = k > line.Start ? Border(_letters[k - 1], letter, spread, false) : at.X, right = k + 1 < line.End ? Border(letter, _letters[k + 1], spread, true) : at.EndX;
                    float from = Math.Max(0, (left - at.X) / at.Width), to = Math.Min(1, (right - at.X) / at.Width);
                    uv = new(uv.X + from * uv.Width, uv.Y, (to - from) * uv.Width, uv.Height);
                    at = new(at.X + from * at.Width, at.Y, (to - from) * at.Width, at.Height);
                }
                float grow = layer.Grow / unit + (look.IsBold ? Boldness / 2 : 0);
                Corners colors = look.Color is { } own && layer.Tint is { } tint ? own * tint
                    : isPlain ? layer.Upper
                    : Corners.Down(Shade(layer, at.EndY), Shade(layer, at.Y));
                if (layer.Below is { } below) colors = new(Less(colors.TopLeft, below), Less(colors.TopRight, below), Less(colors.BottomLeft, below), Less(colors.BottomRight, below));
                Rect quad = new(start.X + (letter.X - line.Left + at.X) * unit, start.Y + at.Y * unit, at.Width * unit, at.Height * unit);
                list.Add(_fonts.Texture, quad, uv, colors, default, Effect.Text(grow / spread, layer.Blur / unit / spread, layer.Below != null));
            }
        }
    }

    /// <summary>Where two neighbours part, so that they cover nothing twice: seen from the pen of the left or of the right one.</summary>
    private static float Border(in Letter left, in Letter right, float spread, bool isLeft)
    {
        const float far = 9, hair = 0.03f;
        float end = left.X + left.Glyph.Place.EndX - spread, start = right.X + right.Glyph.Place.X + spread;
        // One that hangs over the other, as in "AV", keeps its whole shape.
        bool isOpen = left.Glyph.IsEmpty || right.Glyph.IsEmpty || !left.IsJoined && end - start > hair;
        return isOpen ? (isLeft ? far : -far) : (start + end) / 2 - (isLeft ? left.X : right.X);
    }

    /// <summary>From the top of a line: capitals stand in its middle, and so in the middle of a button.</summary>
    private float Baseline(bool isArabic) => (LineHeight + _face.CapHeight) / 2 - (isArabic ? _face.ArabicRise : 0);

    /// <summary>The colour at that height over the baseline.</summary>
    private Rgba Shade(in Layer layer, float height) => Rgba.Lerp(layer.Lower, layer.Upper, height / _face.CapHeight);

    private static bool IsLighter(Rgba a, Rgba b) => a.R + a.G + a.B > b.R + b.G + b.B;
    private static Rgba Less(Rgba a, Rgba b) => new((byte)Math.Max(0, a.R - b.R), (byte)Math.Max(0, a.G - b.G), (byte)Math.Max(0, a.B - b.B), a.A);

    /// <summary>Moves a line to whole pixels where it stands upright, so that it is crisp.</summary>
    private static Matrix3x2 Snap(Matrix3x2 place, Vector2 baseline, out Vector2 start)
    {
        start = baseline;
        if (place.M12 != 0 || place.M21 != 0) return place;
        Vector2 at = Vector2.Transform(baseline, place), whole = new(MathF.Round(at.X), MathF.Round(at.Y));
        return place * Matrix3x2.CreateTranslation(whole - at);
    }
}
