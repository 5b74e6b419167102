using System.Buffers;

namespace Wadi.Engine;

/// <summary>Arabic as it is drawn: letters joined, and each line in the order in which it is seen, from the left.</summary>
public static class ArabicText
{
    /// <summary>
    /// Turns a text from the order in which it is read into the one in which it is drawn. Vowel marks are dropped. Lines
    /// are ordered one by one, so a text that is too long for its place has to be broken before.
    /// </summary>
    public static string ToDisplay(string text)
    {
        if (!HasArabic(text)) return text;
        Letter[] letters = ArrayPool<Letter>.Shared.Rent(text.Length);
        for (int i = 0; i < text.Length; i++) letters[i] = new() { Code = text[i], Origin = i, Length = 1 };
        Span<Letter> joined = letters.AsSpan(0, Join(letters.AsSpan(0, text.Length)));
        for (int start = 0; start < joined.Length;)
        {
            int length = joined[start..].IndexOfCode('\n');
            Span<Letter> line = joined.Slice(start, length < 0 ? joined.Length - start : length);
            WordOrder.Arrange(line, WordOrder.IsRightToLeft(line) ?? true);
            start += line.Length + 1;
        }
        string display = string.Create(joined.Length, letters, static (to, from) =>
        {
            for (int i = 0; i < to.Length; i++) to[i] = from[i].Code;
        });
        ArrayPool<Letter>.Shared.Return(letters);
        return display;
    }

    public static bool HasArabic(ReadOnlySpan<char> text)
    {
        foreach (char c in text) if (WordOrder.IsArabic(c)) return true;
        return false;
    }

    /// <summary>Gives every letter the shape for its place in the word and drops what has none. Returns how many are left.</summary>
    internal static int Join(Span<Letter> text)
    {
        int count = 0;
        foreach (Letter letter in text)
        {
            if (!IsDropped(letter.Code)) text[count++] = letter;
            else if (count > 0) text[count - 1].Length += letter.Length;
        }
        int kept = 0;
        char before = '\0';
        for (int i = 0; i < count; i++)
        {
            Letter letter = text[i];
            char code = letter.Code, next = i + 1 < count ? text[i + 1].Code : '\0';
            letter.IsJoined = ArabicLetters.JoinsNext(before) && ArabicLetters.JoinsPrevious(code);
            before = code;
            if (code == ArabicLetters.Lam && ArabicLetters.LamWith(next) is not '\0' and var pair)
            {
                letter.Code = (char)(pair + (letter.IsJoined ? 1 : 0));
                letter.Length += text[++i].Length;
                before = next;
            }
            else letter.Code = ArabicLetters.Shape(code, letter.IsJoined, ArabicLetters.JoinsNext(code) && ArabicLetters.JoinsPrevious(next));
            if (code is ArabicLetters.Joiner or ArabicLetters.NonJoiner)
            {
                if (kept > 0) text[kept - 1].Length += letter.Length;
            }
            else text[kept++] = letter;
        }
        return kept;
    }

    /// <summary>Marks over letters, and signs that only steer how others are shown.</summary>
    private static bool IsDropped(char c) => c >= '\u0300' &&
        (ArabicLetters.IsMark(c) || c is '\u061C' or '\u200B' or '\u200E' or '\u200F' or >= '\u202A' and <= '\u202E' or >= '\u2060' and <= '\u2069' or >= '\uFE00' and <= '\uFE0F' or '\uFEFF');

    private static int IndexOfCode(this Span<Letter> letters, char code)
    {
        for (int i = 0; i < letters.Length; i++) if (letters[i].Code == code) return i;
        return -1;
    }
}
