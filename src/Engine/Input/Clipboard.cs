namespace Wadi.Engine;

/// <summary>
/// The clipboard for copied text. This base class works only within the application.
/// The window replaces it with the system's clipboard.
/// </summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
