namespace Wadi.Gallery;

/// <summary>Held by screens that wait for somebody else, such as a server, so that no picture is taken too early.</summary>
public sealed class Curtain
{
    public int Waiting { get; set; }
}
