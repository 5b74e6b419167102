using System.Text;
using Wadi.Engine;

namespace Wadi.Rules;

/// <summary>The texts of the tables by file name: those of a downloaded bundle, or those that come with the game.</summary>
public sealed class DataFiles
{
    public const string Localization = "Localization.csv";

    private static readonly Lazy<DataFiles> _packaged = new(static () => Read(Path.Combine(Assets.FindContent(), "tables")));
    private readonly Dictionary<string, string> _texts = new(StringComparer.Ordinal);

    /// <summary>What comes with the game.</summary>
    public static DataFiles Packaged => _packaged.Value;

    /// <summary>All tables of a folder.</summary>
    public static DataFiles Read(string folder)
    {
        var files = new DataFiles();
        foreach (string path in Directory.EnumerateFiles(folder))
            files._texts.Add(Path.GetFileName(path), File.ReadAllText(path));
        return files;
    }

    /// <summary>Unpacks a bundle. The texts of the interface go as they are into the folder, where they outlive it.</summary>
    /// <exception cref="InvalidDataException">The bundle is damaged.</exception>
    public static DataFiles Decompress(byte[] zipFile, DataFolder folder)
    {
        var files = new DataFiles();
        foreach ((string name, byte[] bytes) in ZipFile.Read(zipFile))
        {
            if (name == Localization) folder.Write(name, bytes);
            else if (!files._texts.TryAdd(name, Decode(bytes))) throw new InvalidDataException($"The bundle holds '{name}' twice.");
        }
        return files;
    }

    /// <summary>The text of that name, or an empty one.</summary>
    public string GetDataString(string name)
    {
        if (_texts.TryGetValue(name, out string? text)) return text;
        Log.Error("GetDataString " + name);
        return "";
    }

    /// <summary>The same files, one of them with another text.</summary>
    public DataFiles With(string name, string text)
    {
        var files = new DataFiles();
        foreach ((string key, string value) in _texts) files._texts[key] = value;
        files._texts[name] = text;
        return files;
    }

    private static string Decode(byte[] bytes) => Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}
