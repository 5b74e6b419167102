using System.Text.RegularExpressions;

namespace Wadi.Rules;

/// <summary>Words that nobody should have to read. The lists are among the tables, so that server and players know the same.</summary>
public sealed class ChatFilter
{
    private readonly Regex? _listed;

    /// <param name="lists">A word a line.</param>
    internal ChatFilter(params IEnumerable<string> lists)
    {
        const StringSplitOptions words = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        string any = string.Join('|', lists.SelectMany(static list => list.ToLowerInvariant().Split('\n', words)).Select(Regex.Escape));
        _listed = any.Length == 0 ? null : new($@"(?<!\w)(?:{any})(?!\w)", RegexOptions.CultureInvariant);
    }

    /// <summary>The text in small letters with stars over every listed word; a name that holds one is returned empty.</summary>
    public static string Exec(string input, bool isForName)
    {
        string text = input.ToLowerInvariant();
        if (GameData.Current.Filter._listed is not { } listed) return text;
        if (isForName) return listed.IsMatch(text) ? "" : text;
        return listed.Replace(text, static word => new('*', word.Length));
    }
}
