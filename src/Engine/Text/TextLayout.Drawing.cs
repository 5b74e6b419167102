using System.Numerics;

namespace Wadi.Engine;

public sealed partial class TextLayout
{
    /// <summary>How much wider than it is a letter in bold print is drawn, as a share of the text's size.</summary>
    private const float Boldness = 0.03f;

    private Matrix3x2? _lastPlace;
    private bool _isStill;

    /// <summary>One pass over all letters.</summary>
    private readonly record struct Pass(Vector2 Corner, Rgba Upper, Rgba Lower)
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
        if (list.Alpha * color.Alpha <= 0) return;
        Update();
        Matrix3x2 place = list.Transform;
        _isStill = (_lastPlace ?? place) == place && place.M12 == 0 && place.M21 == 0;
        _lastPlace = place;
        float alpha = list.Alpha, outline = _style.Outline / 2;
        list.Alpha *= color.Alpha;
        color = color with { A = 255 };
        bool fades = list.Alpha < 1, hasRim = outline > 0 || _style.Drop > 0;

        if (_style.ShadowColor.A > 0)
            DrawPass(list, place, new(corner + _style.ShadowOffset, _style.ShadowColor, _style.ShadowColor) { Grow = outline, Blur = _style.ShadowBlur });
        Rgba rim = _style.OutlineColor;
        // Where the drop and the outline lie over one another they cover as much together as one alone should.
        if (fades && outline > 0 && _style.Drop > 0) rim = rim.Fade((1 - MathF.Sqrt(1 - list.Alpha)) / list.Alpha);
        if (_style.Drop > 0) DrawPass(list, place, new(corner - new Vector2(0, _style.Drop), rim, rim) { Grow = outline });
        if (outline > 0) DrawPass(list, place, new(corner, rim, rim) { Grow = outline });
        DrawPass(list, place, new(corner, _style.Color * color, (_style.LowerColor ?? _style.Color) * color)
        {
            Tint = color,
            Below = fades && hasRim && IsLighter(_style.Color * color, _style.OutlineColor) ? _style.OutlineColor : null,
        });
        (list.Transform, list.Alpha) = (place, alpha);
    }

    private void DrawPass(DrawList list, Matrix3x2 place, in Pass pass)
    {
        for (int i = 0; i < _lines.Count; i++)
        {
            Line line = _lines[i];
            Vector2 pen = pass.Corner + new Vector2(line.Left * Unit, -(Baseline(line.IsRightToLeft) + i * LineHeight) * Unit);
            list.Transform = Snap(place, pen);
            pen.X -= line.Left * Unit;
            for (int k = line.Start; k < line.End; k++)
                if (!_letters[k].Glyph.IsEmpty) DrawLetter(list, pass, line, k, pen);
        }
    }

    private void DrawLetter(DrawList list, in Pass pass, in Line line, int index, Vector2 pen)
    {
        ref Letter letter = ref _letters[index];
        TextLook look = _markup.Looks[letter.Look];
        Rect place = letter.Glyph.Place, uv = letter.Glyph.Uv;
        Corners colors = ColorsOf(pass, look, place);
        // Neighbours that can be seen through must not lie over one another.
        if (list.Alpha < 1 || pass.Upper.A < 255) CutAtNeighbours(line, index, ref place, ref uv);
        // Beyond the distance field there is nothing: a wider outline or blur would end in straight edges.
        float grow = Math.Min(pass.Grow / Unit + (look.IsBold ? Boldness / 2 : 0), 0.9f * Spread);
        float blur = Math.Min(pass.Blur / Unit, 0.95f * Spread - grow);
        Rect quad = new(pen.X + (letter.X + place.X) * Unit, pen.Y + place.Y * Unit, place.Width * Unit, place.Height * Unit);
        list.Add(_fonts!.Texture, quad, uv, colors, default, Effect.Text(grow / Spread, blur / Spread, adds: pass.Below != null));
    }

    private Corners ColorsOf(in Pass pass, TextLook look, Rect glyph)
    {
        Corners colors;
        if (look.Color is { } own && pass.Tint is { } tint) colors = own * tint;
        else if (pass.Upper == pass.Lower) colors = pass.Upper;
        else colors = Corners.Down(Shade(pass, glyph.EndY), Shade(pass, glyph.Y));
        if (pass.Below is not { } below) return colors;
        return new(Less(colors.TopLeft, below), Less(colors.TopRight, below), Less(colors.BottomLeft, below), Less(colors.BottomRight, below));
    }

    private void CutAtNeighbours(in Line line, int index, ref Rect place, ref Rect uv)
    {
        ref Letter letter = ref _letters[index];
        float left = place.X, right = place.EndX;
        if (index > line.Start && Border(_letters[index - 1], letter) is { } start) left = Math.Max(left, start - letter.X);
        if (index + 1 < line.End && Border(letter, _letters[index + 1]) is { } end) right = Math.Min(right, end - letter.X);
        uv = new(uv.X + (left - place.X) / place.Width * uv.Width, uv.Y, (right - left) / place.Width * uv.Width, uv.Height);
        place = new(left, place.Y, right - left, place.Height);
    }

    /// <summary>How far the distance fields reach, as a share of the text's size.</summary>
    private float Spread => Texture.Spread / _fonts!.Resolution;

    /// <summary>Where two neighbours part, from the left end of the text; null where both keep their whole shapes.</summary>
    private float? Border(in Letter left, in Letter right)
    {
        const float hair = 0.03f;
        if (left.Glyph.IsEmpty || right.Glyph.IsEmpty) return null;
        float end = left.X + left.Glyph.Place.EndX - Spread, start = right.X + right.Glyph.Place.X + Spread;
        // One hangs over the other, as in "AV".
        if (!left.IsJoined && end - start > hair) return null;
        return (start + end) / 2;
    }

    /// <summary>From the top of a line: capitals stand in its middle, and so in the middle of a button.</summary>
    private float Baseline(bool isArabic) => (LineHeight + _face.CapHeight) / 2 - (isArabic ? _face.ArabicRise : 0);

    /// <summary>The colour at that height over the baseline.</summary>
    private Rgba Shade(in Pass pass, float height) => Rgba.Lerp(pass.Lower, pass.Upper, height / _face.CapHeight);

    private static bool IsLighter(Rgba a, Rgba b) => a.R + a.G + a.B > b.R + b.G + b.B;
    private static Rgba Less(Rgba a, Rgba b) => new((byte)Math.Max(0, a.R - b.R), (byte)Math.Max(0, a.G - b.G), (byte)Math.Max(0, a.B - b.B), a.A);

    /// <summary>Puts a line on whole pixels, so that it is crisp. One that moves glides, as steps would show.</summary>
    private Matrix3x2 Snap(Matrix3x2 place, Vector2 baseline)
    {
        if (!_isStill) return place;
        Vector2 at = Vector2.Transform(baseline, place);
        return place * Matrix3x2.CreateTranslation(new Vector2(MathF.Round(at.X), MathF.Round(at.Y)) - at);
    }
}
