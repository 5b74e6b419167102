namespace Wadi.Engine;

/// <summary>Where copied text lies. On its own it is the application's; a window puts the system's in its place.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
