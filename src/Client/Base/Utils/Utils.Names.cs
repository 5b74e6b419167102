using System.Text.RegularExpressions;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Base;

// What players may call themselves, and what maps and tips are called.
public static partial class Utils
{
    private const string TooShortName = "PopupChangeName_Error_TooShortName";
    private const string InvalidName = "PopupChangeName_Error_InvalidName";
    private const string SameName = "PopupChangeName_Error_SameName";

    private static readonly string[] _mapNames =
    [
        "Arena_lvl0", "Arena_lvl1", "Arena_lvl2", "Arena_lvl3", "Arena_lvl4", "Arena_lvl5", "Arena_lvl6", "Arena_lvl7",
        "Arena_OilField", "Arena_EdgeOfTheWorld",
    ];

    [GeneratedRegex(@"[\u0640,\u0660-\u0669]\z")]
    private static partial Regex characterNotAllowInName { get; }

    [GeneratedRegex(@"\A[\w ]+\z")]
    private static partial Regex wordsAndSpaces { get; }

    // Before the at sign a quoted text, or letters and signs without two dots in a row; behind it a number in brackets, or labels.
    [GeneratedRegex("""
        \A (?: "[^"]+" | [0-9a-zA-Z] (?: (?: \.(?!\.) | [-!\#$%&'*+/=?^`{}|~\w] )* [0-9a-zA-Z_] )? ) @
        (?: \[ \d{1,3} (?: \.\d{1,3} ){3} \] | (?: [0-9a-zA-Z] [-\w]* [0-9a-zA-Z]* \. )+ [0-9a-zA-Z]{2,17} ) \z
        """, RegexOptions.IgnorePatternWhitespace, matchTimeoutMilliseconds: 250)]
    private static partial Regex emailFormat { get; }

    /// <summary>Whether a new name may be used: an empty text, or the key of what is wrong with it.</summary>
    /// <param name="current">What the player is called now.</param>
    public static string ValidateUsername(string? mUsername, string current)
    {
        string name = mUsername?.Trim() ?? "";
        if (name.Length == 0 || name.Length < GameConstants.MIN_NAME_LENGTH) return TooShortName;
        if (!wordsAndSpaces.IsMatch(mUsername!)) return InvalidName;
        if (ChatFilter.Exec(name, isForName: true).Trim() != name.ToLowerInvariant()) return InvalidName;
        return name == current ? SameName : "";
    }

    public static bool DoesNameAllowed(string name) => !characterNotAllowInName.IsMatch(name);

    public static bool IsEmailValid(string email)
    {
        try
        {
            return emailFormat.IsMatch(email);
        }
        catch (RegexMatchTimeoutException)
        {
            return false;
        }
    }

    /// <summary>Whether a button's text says yes.</summary>
    public static bool IsConfirmText(string text) => text == Say("Text_Ok") || text == Say("Text_Update_Now") || text == "Reload";

    public static string GetMapName(int mapLevel)
    {
        if (mapLevel >= 0 && mapLevel < _mapNames.Length) return _mapNames[mapLevel];
        Log.Info("<color=red> Arena not define !!!!!</color>");
        return "";
    }

    /// <summary>Names that sort as their numbers do.</summary>
    public static string GetSortName(int index) => index.ToString("000");

    /// <summary>Which tip to show next.</summary>
    public static int RandomTipIndex() => Random.Shared.Next(GameConstants.MAX_TIPS);

    public static int SortByNameAsc(SceneObject a, SceneObject b) => string.Compare(a.Name, b.Name, StringComparison.InvariantCulture);
    public static int SortByNameDes(SceneObject a, SceneObject b) => SortByNameAsc(b, a);
}
