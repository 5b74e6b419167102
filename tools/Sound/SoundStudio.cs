using Wadi.Engine;

namespace Wadi.Sound;

/// <summary>Knows all definitions, and renders them into the game's content.</summary>
public sealed class SoundStudio
{
    private const string MusicFolder = "music/";

    private readonly SongReader _songs;
    private readonly EffectReader _effects = new();
    private readonly string _target;

    /// <param name="definitions">The folder with the texts.</param>
    /// <param name="target">The folder for the sounds.</param>
    public SoundStudio(string definitions, string target)
    {
        _target = target;
        _songs = new(Path.Combine(definitions, "music"));
        string[] files = [.. Directory.EnumerateFiles(Path.Combine(definitions, "effects"), "*.txt").Order(StringComparer.Ordinal)];
        foreach (string file in files.OrderByDescending(static file => Path.GetFileName(file) == "basics.txt"))
            _effects.Read(Path.GetFileName(file), File.ReadLines(file));
    }

    /// <summary>Every piece and effect, by its path in the content.</summary>
    public IEnumerable<string> Names => _songs.Names.Select(static name => MusicFolder + name).Concat(Effects.Select(static effect => effect.Name));

    private IEnumerable<Effect> Effects => _effects.All.Where(static effect => !effect.Name.StartsWith(EffectReader.Basics, StringComparison.Ordinal));

    /// <summary>The studio of this repository.</summary>
    public static SoundStudio Find()
    {
        string content = Assets.FindContent();
        return new(Path.Combine(content, "..", "tools", "Sound", "definitions"), Path.Combine(content, "sounds"));
    }

    /// <summary>The names that are meant: whole paths, last parts of them, or folders.</summary>
    public string[] Match(IEnumerable<string> wishes)
    {
        var found = new List<string>();
        foreach (string wish in wishes)
        {
            string[] names = [.. Names.Where(name => name == wish || name.EndsWith("/" + wish, StringComparison.Ordinal) || name.StartsWith(wish + "/", StringComparison.Ordinal))];
            if (names.Length == 0) throw new DefinitionException($"there is no sound '{wish}'; --list shows them all");
            found.AddRange(names);
        }
        return [.. found.Distinct()];
    }

    /// <summary>Renders, writes, and gives a line of measures for each.</summary>
    public IEnumerable<string> Render(string[] names) => names
        .AsParallel().AsOrdered().WithMergeOptions(ParallelMergeOptions.NotBuffered)
        .Select(name => name.StartsWith(MusicFolder, StringComparison.Ordinal) ? RenderSong(name) : RenderEffect(name));

    private string RenderSong(string name)
    {
        Performance performance = Orchestra.Play(_songs.Read(name[MusicFolder.Length..]));
        Write(name, performance.Sound);
        return Report.Of(name, performance);
    }

    private string RenderEffect(string name)
    {
        Effect effect = Effects.First(one => one.Name == name);
        string report = "";
        for (int variant = effect.Variants; variant >= 1; variant--)
        {
            Wave sound = effect.Render(variant);
            Write(effect.FileOf(variant), sound);
            report = Report.Of(name, sound);
        }
        return report;
    }

    private void Write(string name, Wave sound)
    {
        string file = Path.Combine(_target, name + ".qoa");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, Qoa.Encode(sound));
    }
}
