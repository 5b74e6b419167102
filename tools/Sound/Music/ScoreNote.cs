namespace Wadi.Sound;

/// <summary>
/// Note or drum stroke of a song at its time. The sign is the text for this note in the song definition, for example "5!".
/// </summary>
public sealed record ScoreNote(double StartInBars, double LengthInBars, string Symbol)
{
    private double EndInBars => StartInBars + LengthInBars;

    /// <summary>
    /// Reads the signs of a bar and adds their notes to a list. All signs have the same length. Signs in brackets share the time of one
    /// sign. "_" extends the previous note or rest, and "-" is a rest.
    /// </summary>
    public static void ReadBar(string bar, double startInBars, double lengthInBars, List<ScoreNote> notes)
    {
        List<string> signs = SplitSymbols(bar);
        double step = lengthInBars / signs.Count;
        foreach (string sign in signs)
        {
            if (sign[0] == '[') ReadBar(sign[1..^1], startInBars, step, notes);
            else if (sign == "_" && notes.Count > 0
                && notes[^1].EndInBars > startInBars - 1e-6) notes[^1] = notes[^1] with { LengthInBars = notes[^1].LengthInBars + step };
            else if (sign is not ("-" or "_")) notes.Add(new(startInBars, step, sign));
            startInBars += step;
        }
    }

    private static List<string> SplitSymbols(string bar)
    {
        var signs = new List<string>();
        int depth = 0, start = 0;
        for (int i = 0; i <= bar.Length; i++)
        {
            if (i < bar.Length && bar[i] == '[') depth++;
            if (i < bar.Length && bar[i] == ']') depth--;
            if (i < bar.Length && (bar[i] != ' ' || depth > 0)) continue;
            if (i > start) signs.Add(bar[start..i]);
            start = i + 1;
        }
        if (depth != 0 || signs.Count == 0) throw new DefinitionException($"the bar '{bar}' cannot be read");
        return signs;
    }
}
