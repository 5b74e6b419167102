using System.Text;

namespace Wadi.Rules;

/// <summary>The texts of the interface are written in many small tables and read as one.</summary>
public static class TextTables
{
    /// <summary>The file that they make up in the bundle.</summary>
    public const string Joined = "Localization.csv";
    public const string Head = "KEY\tEnglish\tArabic";

    /// <summary>All tables of a folder under one head line, in the order of their names.</summary>
    public static string Join(string folder)
    {
        var all = new StringBuilder(Head).Append('\n');
        foreach (string path in GetFiles(folder))
            foreach (string line in File.ReadLines(path).Skip(1))
                if (line.Length > 0) all.Append(line).Append('\n');
        return all.ToString();
    }

    public static IEnumerable<string> GetFiles(string folder) =>
        Directory.EnumerateFiles(folder, "*.tsv").Order(StringComparer.Ordinal);
}
