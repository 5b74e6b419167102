using Raylib_cs;
using Wadi.Engine;

namespace Wadi.Desktop;

internal sealed class SystemClipboard : Clipboard
{
    public override string Text
    {
        // Null when it is empty or holds no text.
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
