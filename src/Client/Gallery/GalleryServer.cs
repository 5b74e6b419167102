namespace Wadi.Client;

/// <summary>Where the gallery's network page finds a server: the program gives it one, since a client holds none itself.</summary>
public sealed class GalleryServer
{
    /// <summary>A running server on this machine, to be disposed when nobody needs it any more.</summary>
    public interface IRunning : IAsyncDisposable
    {
        int Port { get; }
    }

    public const string Zone = "souk", Room = "well", Status = "/status";

    public Func<Task<IRunning>>? Start { get; set; }
}
