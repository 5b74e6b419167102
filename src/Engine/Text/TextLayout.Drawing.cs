using System.Numerics;

namespace Wadi.Engine;

public sealed partial class TextLayout
{
    /// <summary>How much wider than it is a letter in bold print is drawn, as a share of the text's size.</summary>
    private const float Boldness = 0.03f;

    /// <summary>How far a drawn letter may reach beyond the text's size.</summary>
    public float Reach => _style.Outline / 2 + _style.Drop + (_style.ShadowColor.A > 0 ? _style.ShadowBlur + _style.ShadowOffset.Length() : 0) + _style.Size / 4;

    /// <summary>
    /// Draws all shadows, then all outlines, then all letters, so that no outline covers a neighbour and joined letters
    /// show no seam.
    /// </summary>
    /// <param name="corner">The text's upper left corner.</param>
    /// <param name="color">Lies over all colours of the letters.</param>
    public void Draw(DrawList list, Vector2 corner, Rgba color)
    {
        Update();
        if (_count == 0) return;
        Matrix3x2 place = list.Transform;
        float outline = _style.Outline / 2;
        if (_style.ShadowColor.A > 0) DrawLayer(list, place, corner + _style.ShadowOffset, _style.ShadowColor, _style.ShadowColor, outline, _style.ShadowBlur);
        if (_style.Drop > 0) DrawLayer(list, place, corner - new Vector2(0, _style.Drop), _style.OutlineColor, _style.OutlineColor, outline, 0);
        if (outline > 0) DrawLayer(list, place, corner, _style.OutlineColor, _style.OutlineColor, outline, 0);
        DrawLayer(list, place, corner, _style.Color * color, (_style.LowerColor ?? _style.Color) * color, 0, 0, color);
        list.Transform = place;
    }

    private void DrawLayer(DrawList list, Matrix3x2 place, Vector2 corner, Rgba upper, Rgba lower, float grow, float blur, Rgba? tint = null)
    {
        float unit = Unit, texel = unit / _fonts!.Resolution;
        for (int i = 0; i < _lines.Count; i++)
        {
            Line line = _lines[i];
            list.Transform = Snap(place, corner + new Vector2(line.Left * unit, -(Baseline(line.IsRightToLeft) + i * LineHeight) * unit), out Vector2 start);
            for (int k = line.Start; k < line.End; k++)
            {
                ref Letter letter = ref _letters[k];
                if (letter.Glyph.IsEmpty) continue;
                TextLook look = _markup.Looks[letter.Look];
                float grown = grow / texel + (look.IsBold ? Boldness / 2 * _fonts.Resolution : 0);
                Effect effect = Effect.Text(grown / Texture.Spread, blur / texel / Texture.Spread);
                Rect at = letter.Glyph.Place;
                Rect quad = new(start.X + (letter.X - line.Left + at.X) * unit, start.Y + at.Y * unit, at.Width * unit, at.Height * unit);
                Corners colors = look.Color is { } own && tint is { } over ? own * over
                    : upper == lower ? upper
                    : Corners.Down(Shade(upper, lower, at.EndY), Shade(upper, lower, at.Y));
                list.Add(_fonts.Texture, quad, letter.Glyph.Uv, colors, default, effect);
            }
        }
    }

    /// <summary>From the top of a line: capitals stand in its middle, and so in the middle of a button.</summary>
    private float Baseline(bool isArabic) => (LineHeight + _face.CapHeight) / 2 - (isArabic ? _face.ArabicRise : 0);

    /// <summary>The colour at that height over the baseline.</summary>
    private Rgba Shade(Rgba upper, Rgba lower, float height) => Rgba.Lerp(lower, upper, height / _face.CapHeight);

    /// <summary>Moves a line to whole pixels where it stands upright, so that it is crisp.</summary>
    private static Matrix3x2 Snap(Matrix3x2 place, Vector2 baseline, out Vector2 start)
    {
        start = baseline;
        if (place.M12 != 0 || place.M21 != 0) return place;
        Vector2 at = Vector2.Transform(baseline, place), whole = new(MathF.Round(at.X), MathF.Round(at.Y));
        return place * Matrix3x2.CreateTranslation(whole - at);
    }
}
