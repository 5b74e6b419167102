namespace Wadi.Sound;

/// <summary>
/// Reads effects: a line "fx NAME key=value ..." and under it a line for each layer. Before the first effect, "folder"
/// says where the sounds of the file go. "from=NAME" takes over the layers of an effect above it, "pitch" moves them.
/// </summary>
public sealed class EffectReader
{
    private readonly Dictionary<string, Effect> _effects = [];

    public IReadOnlyCollection<Effect> All => _effects.Values;

    /// <summary>What other effects are made from, and no sounds of their own.</summary>
    public const string Basics = "basics/";

    public void Read(string file, IEnumerable<string> lines)
    {
        string folder = "";
        Effect? effect = null;
        int number = 0;
        foreach (string line in lines)
        {
            number++;
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0][0] == '#') continue;
            try
            {
                if (words[0] == "folder") folder = words[1] + "/";
                else if (words[0] == "fx") _effects.Add((effect = Begin(folder + words[1], words)).Name, effect);
                else if (effect == null) throw new DefinitionException("a 'fx' line must come first");
                else effect.Layers.Add(new(words[0], new(words.Skip(1))));
            }
            catch (Exception fault) when (fault is DefinitionException or ArgumentException)
            {
                throw new DefinitionException($"{file}, line {number}: {fault.Message}");
            }
        }
    }

    private Effect Begin(string name, string[] words)
    {
        if (words.FirstOrDefault(static word => word.StartsWith("from=", StringComparison.Ordinal)) is not { } from)
            return new(name, new(words.Skip(2)), []);
        string basis = from["from=".Length..];
        Effect other = _effects.GetValueOrDefault(name[..(name.IndexOf('/') + 1)] + basis) ?? _effects.GetValueOrDefault(Basics + basis)
            ?? throw new DefinitionException($"there is no effect '{basis}' above");
        return new(name, new(words.Skip(2).Where(word => word != from), other.Settings), [.. other.Layers]);
    }
}
