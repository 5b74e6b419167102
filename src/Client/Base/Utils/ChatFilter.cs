using System.Text.RegularExpressions;
using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>Words that nobody should have to read. The lists come with the tables of every login.</summary>
public sealed class ChatFilter
{
    private Regex? _listed;

    /// <summary>Takes the word lists, a word a line.</summary>
    public static void Init(params IEnumerable<string> lists)
    {
        const StringSplitOptions words = StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries;
        string any = string.Join('|', lists.SelectMany(static list => list.ToLowerInvariant().Split('\n', words)).Select(Regex.Escape));
        Application.Current.Get<ChatFilter>()._listed = any.Length == 0 ? null : new($@"(?<!\w)(?:{any})(?!\w)", RegexOptions.CultureInvariant);
    }

    /// <summary>The text in small letters with stars over every listed word; a name that holds one is returned empty.</summary>
    public static string Exec(string input, bool isForName)
    {
        string text = input.ToLowerInvariant();
        if (Application.Current.Get<ChatFilter>()._listed is not { } listed) return text;
        if (isForName) return listed.IsMatch(text) ? "" : text;
        return listed.Replace(text, static word => new('*', word.Length));
    }
}
