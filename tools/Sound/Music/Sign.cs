namespace Wadi.Sound;

/// <summary>
/// What one sign of a bar asks for. Digits are degrees of the maqam from 1, letters tones of the chord ("a" its root),
/// "'" and "," octaves up and down, "s" and "b" a half step up and down; "+" joins tones. Marks come last: "!" accent,
/// "?" soft, "^" a grace note from above, "~" tremolo, "%" a quick turn.
/// </summary>
public readonly record struct Sign(string[] Tones, double Force, bool Grace, bool Tremolo, bool Turn)
{
    public static Sign Read(string text)
    {
        string tones = text.TrimEnd('!', '?', '^', '~', '%');
        string marks = text[tones.Length..];
        if (tones.Length == 0) throw new DefinitionException($"'{text}' holds no tone");
        double force = marks.Contains('!') ? 1.3 : marks.Contains('?') ? .62 : 1;
        return new(tones.Split('+'), force, marks.Contains('^'), marks.Contains('~'), marks.Contains('%'));
    }

    /// <summary>The degree from 0 and what is added to it in cents.</summary>
    /// <param name="chord">The degree on which the chord stands.</param>
    /// <param name="fold">Keeps chord tones within the octave from this degree on, so that voices move little.</param>
    public static (int Degree, double Cents) Pitch(string tone, int chord, int? fold)
    {
        int end = 0, degree;
        while (end < tone.Length && char.IsAsciiDigit(tone[end])) end++;
        if (end > 0) degree = int.Parse(tone[..end]) - 1;
        else
        {
            end = 1;
            int index = tone[0] - 'a';
            if (index is < 0 or > 8) throw new DefinitionException($"'{tone}' is no tone");
            // Root, third and fifth, and again an octave higher.
            degree = chord + index / 3 * 7 + index % 3 * 2;
            if (fold is { } low) degree = low + ((degree - low) % 7 + 7) % 7;
        }
        double cents = 0;
        foreach (char mark in tone[end..])
            cents += mark switch { '\'' => 1200, ',' => -1200, 's' => 100, 'b' => -100, _ => throw new DefinitionException($"'{tone}' is no tone") };
        return (degree, cents);
    }
}
