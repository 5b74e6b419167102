using System.Numerics;

namespace Wadi.Engine;

public sealed partial class TextLayout
{
    /// <summary>
    /// Where the caret stands before that character of <see cref="Text"/>, as high as the line. In Arabic the place
    /// before a letter is on its right.
    /// </summary>
    public Rect CaretAt(int index)
    {
        Update();
        int at = _lines.Count - 1;
        while (at > 0 && (_lines[at].Start == _count ? _text.Length : OriginOf(_lines[at])) > index) at--;
        Line line = _lines[at];
        float x = line.IsRightToLeft ? line.Left + line.Width : line.Left;
        int nearest = -1;
        for (int i = line.Start; i < line.End; i++)
        {
            ref Letter letter = ref _letters[i];
            if (letter.Origin > index || letter.Origin < nearest) continue;
            nearest = letter.Origin;
            float share = Math.Min(1, (float)(index - letter.Origin) / letter.Length);
            x = letter.X + (letter.IsRightToLeft ? 1 - share : share) * letter.Advance;
        }
        return new(x * Unit, -(at + 1) * LineHeight * Unit, 0, LineHeight * Unit);
    }

    /// <summary>The character of <see cref="Text"/> before which a caret set at that point would stand.</summary>
    public int IndexAt(Vector2 point)
    {
        Update();
        Line line = _lines[Math.Clamp((int)(-point.Y / (LineHeight * Unit)), 0, _lines.Count - 1)];
        float x = point.X / Unit, nearest = float.MaxValue;
        int index = line.Start < _count ? OriginOf(line) : _text.Length;
        for (int i = line.Start; i < line.End; i++)
        {
            ref Letter letter = ref _letters[i];
            float share = letter.Advance > 0 ? Math.Clamp((x - letter.X) / letter.Advance, 0, 1) : 0;
            float distance = Math.Abs(letter.X + share * letter.Advance - x);
            if (distance >= nearest) continue;
            nearest = distance;
            index = letter.Origin + (int)MathF.Round((letter.IsRightToLeft ? 1 - share : share) * letter.Length);
        }
        return index;
    }

    /// <summary>Whether the first line runs from right to left.</summary>
    public bool IsRightToLeft
    {
        get
        {
            Update();
            return _lines[0].IsRightToLeft;
        }
    }

    /// <summary>Adds the places of the characters between two carets, as few as possible: several where a line runs both ways.</summary>
    public void AddPlaces(int from, int to, List<Rect> places)
    {
        Update();
        for (int at = 0; at < _lines.Count; at++)
        {
            Line line = _lines[at];
            for (int i = line.Start; i < line.End; i++)
            {
                Letter letter = _letters[i];
                float start = Math.Clamp((float)(from - letter.Origin) / letter.Length, 0, 1);
                float end = Math.Clamp((float)(to - letter.Origin) / letter.Length, 0, 1);
                if (start >= end) continue;
                if (letter.IsRightToLeft) (start, end) = (1 - end, 1 - start);
                float x = letter.X + start * letter.Advance, width = (end - start) * letter.Advance;
                Rect place = new(x * Unit, -(at + 1) * LineHeight * Unit, width * Unit, LineHeight * Unit);
                bool goesOn = places.Count > 0 && places[^1].Y == place.Y && MathF.Abs(places[^1].EndX - place.X) < 0.1f * _style.Size;
                if (goesOn) places[^1] = places[^1].Union(place);
                else places.Add(place);
            }
        }
    }

    /// <summary>The first character of a line, whose letters stand in the order in which they are seen.</summary>
    private int OriginOf(Line line)
    {
        int first = _text.Length;
        for (int i = line.Start; i < Math.Max(line.End, line.Start + 1); i++) first = Math.Min(first, _letters[i].Origin);
        return first;
    }
}
