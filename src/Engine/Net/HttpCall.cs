using System.Text;

namespace Wadi.Engine;

/// <summary>What came of a call.</summary>
/// <param name="Status">The server's status code; 0 when no whole answer came.</param>
/// <param name="Error">Null when all went well.</param>
public sealed record HttpReply(int Status, byte[] Body, string? Error)
{
    public string Text => Encoding.UTF8.GetString(Body);
    public override string ToString() => Error ?? $"{Status}, {Body.Length} bytes";
}

/// <summary>A call under way. A routine can wait for it.</summary>
public sealed class HttpCall : IOperation
{
    private Action<HttpReply>? _done;
    private volatile float _progress;

    public bool IsDone => Reply != null;
    public HttpReply? Reply { get; private set; }

    /// <summary>How much of the answer has come, 0 to 1; stays 0 when the server does not say how long it is.</summary>
    public float Progress { get => _progress; internal set => _progress = value; }

    /// <summary>Calls back with the reply, at once if it is there already.</summary>
    public HttpCall Then(Action<HttpReply> done)
    {
        if (Reply != null) done(Reply);
        else _done += done;
        return this;
    }

    internal void End(HttpReply reply)
    {
        Reply = reply;
        _done.Tell(reply, "an HTTP reply");
    }
}
