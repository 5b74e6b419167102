namespace Wadi.Engine;

/// <summary>Gives its label a fixed Arabic text in display order, once at the start.</summary>
public sealed class FixArabicText : Component
{
    public string text { get; set; } = "";

    /// <summary>Keeps the vowel marks.</summary>
    public bool tashkeel { get; set; } = true;

    /// <summary>Writes numbers with the digits that Arabic countries further east use.</summary>
    public bool hinduNumbers { get; set; } = true;

    protected override void OnStarted()
    {
        if (Get<Label>() is not { } label) return;
        label.ignoreArabic = true;
        label.Text = ArabicText.ToDisplay(hinduNumbers ? ArabicText.ToEasternDigits(text) : text, keepMarks: tashkeel);
    }
}
