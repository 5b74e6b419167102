namespace Wadi.Sound;

/// <summary>
/// Reads songs, one from each file. The first word of a line says what it is: song, chords, form, level, part, drop; any
/// other line holds bars of the part above it, for the section that it begins with. "@name" in a bar's place stands for
/// the bars of that rhythm.
/// </summary>
public sealed class SongReader(string folder)
{
    private readonly Dictionary<string, string[]> _rhythms = ReadRhythms(Path.Combine(folder, "rhythms.txt"));

    public IEnumerable<string> Names =>
        Directory.EnumerateFiles(folder, "*.txt").Select(static file => Path.GetFileNameWithoutExtension(file)).Where(static name => name != "rhythms").Order(StringComparer.Ordinal);

    public Song Read(string name) => Read(name, File.ReadAllLines(Path.Combine(folder, name + ".txt")));

    public Song Read(string name, string[] lines)
    {
        Song? song = null;
        Part? part = null;
        for (int i = 0; i < lines.Length; i++)
        {
            string line = lines[i].Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            try
            {
                string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                if (words[0] == "song") song = Begin(name, words);
                else if (song == null) throw new DefinitionException("a 'song' line must come first");
                else part = Take(song, part, words, line);
            }
            catch (DefinitionException fault)
            {
                throw new DefinitionException($"{name}, line {i + 1}: {fault.Message}");
            }
        }
        return song ?? throw new DefinitionException($"{name}: there is no 'song' line");
    }

    private Song Begin(string name, string[] words)
    {
        // "from=NAME" takes over another song, to be changed by what follows.
        if (words.FirstOrDefault(static word => word.StartsWith("from=", StringComparison.Ordinal)) is not { } from)
            return new(name, new(words.Skip(1)));
        Song other = Read(from["from=".Length..]);
        return new(name, new(words.Skip(1).Where(word => word != from), other.Settings))
        {
            Parts = [.. other.Parts], Chords = new(other.Chords), Form = other.Form, Levels = new(other.Levels),
        };
    }

    private Part? Take(Song song, Part? part, string[] words, string line)
    {
        switch (words[0])
        {
            case "form":
                song.Form = [.. words.Skip(1)];
                return part;
            case "level":
                var levels = new Settings(words.Skip(1));
                foreach (string word in words.Skip(1)) song.Levels[word[..word.IndexOf('=')]] = levels.Number(word[..word.IndexOf('=')], 0);
                return part;
            case "chords":
                song.Chords[words[1]] = Bars(line);
                return part;
            case "drop":
                song.Parts.RemoveAll(old => words.Contains(old.Name));
                return part;
            case "part":
                if (words.Length < 3) throw new DefinitionException("a part needs a name and an instrument");
                var next = new Part(words[1], words[2], new(words.Skip(3)));
                song.Parts.RemoveAll(old => old.Name == next.Name);
                song.Parts.Add(next);
                return next;
        }
        if (part == null) throw new DefinitionException("bars must follow a 'part' line");
        string section = line[0] == '|' ? "*" : words[0];
        if (!part.Bars.TryGetValue(section, out List<string>? bars)) part.Bars[section] = bars = [];
        bars.AddRange(Bars(line));
        return part;
    }

    private List<string> Bars(string line)
    {
        int start = line.IndexOf('|');
        if (start < 0) throw new DefinitionException("bars stand between '|'");
        var bars = new List<string>();
        foreach (string bar in line[start..].Trim('|', ' ').Split('|').Select(static bar => bar.Trim()))
        {
            if (bar.Length == 0) throw new DefinitionException("there is an empty bar; write '-' for a rest");
            if (bar[0] != '@') bars.Add(bar);
            else if (_rhythms.TryGetValue(bar[1..], out string[]? rhythm)) bars.AddRange(rhythm);
            else throw new DefinitionException($"there is no rhythm '{bar[1..]}'");
        }
        return bars;
    }

    private static Dictionary<string, string[]> ReadRhythms(string file) =>
        !File.Exists(file) ? [] : File.ReadLines(file)
            .Where(static line => line.Contains('|'))
            .ToDictionary(static line => line[..line.IndexOf('|')].Trim(), static line => line[line.IndexOf('|')..].Trim('|', ' ').Split('|').Select(static bar => bar.Trim()).ToArray());
}
