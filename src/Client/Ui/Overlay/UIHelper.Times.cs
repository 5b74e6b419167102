using System.Text;
using Wadi.Engine;

namespace Wadi.Client.Ui;

// How long something takes or how long ago it was, in a few units.
public sealed partial class UIHelper
{
    private static readonly (int Seconds, string Key)[] _units = [(86400, "Text_Day"), (3600, "Text_Hour"), (60, "Text_Min"), (1, "Text_Sec")];

    // Countdowns are written every second all over the home screen: the buffer serves them all.
    private readonly StringBuilder timeBuilder = new();

    /// <summary>Writes a time such as "2h 14m" into a label.</summary>
    /// <param name="showCount">The most units; days are written whatever it says.</param>
    /// <param name="colorHex">Colours the units' names, as in "AB8CF7"; empty for none.</param>
    public void ConvertTimeToShortFormat(Label label, int timer, int showCount, bool hasAgoText, bool showSeconds, string colorHex)
    {
        // It is written in the order in which it is seen.
        label.ignoreArabic = true;
        timeBuilder.Length = 0;
        if (timer < 1)
        {
            label.Text = "";
            return;
        }
        int count = 0;
        foreach ((int seconds, string key) in _units)
        {
            int value = timer / seconds;
            timer -= value * seconds;
            if (value == 0 || seconds == 1 && !showSeconds) continue;
            if (++count > showCount && seconds < 86400) break;
            AddPiece(value, key, colorHex);
        }
        if (hasAgoText)
        {
            if (Application.Texts.IsArabic) timeBuilder.Insert(0, ' ').Insert(0, Word("Text_Ago"));
            else timeBuilder.Append(' ').Append(Word("Text_Ago"));
        }
        label.Text = timeBuilder.ToString();
    }

    /// <summary>English goes on at the right; Arabic is read from there, and so goes on at the left.</summary>
    private void AddPiece(int value, string key, string colorHex)
    {
        string name = colorHex.Length > 0 ? $"[{colorHex}]{Word(key)}[-]" : Word(key);
        string gap = timeBuilder.Length > 0 ? " " : "";
        if (Application.Texts.IsArabic) timeBuilder.Insert(0, gap).Insert(0, value).Insert(0, name);
        else timeBuilder.Append(gap).Append(value).Append(name);
    }

    private string Word(string key) => ArabicText.ToDisplay(Application.Texts.Get(key));
}
