using Wadi.Engine;

namespace Wadi.Gallery;

/// <summary>Example names for rows, in the gallery's current language.</summary>
internal static class ExampleNames
{
    private static readonly (string English, string Arabic)[] All =
    [
        ("Layla", "ليلى"), ("Omar", "عمر"), ("Salma", "سلمى"), ("Yusuf", "يوسف"), ("Noor", "نور"), ("Karim", "كريم"), ("Huda", "هدى"), ("Ziad", "زياد"),
    ];

    public static string GetName(int number) => Application.Current.Texts.IsArabic ? All[number % All.Length].Arabic : All[number % All.Length].English;
}
