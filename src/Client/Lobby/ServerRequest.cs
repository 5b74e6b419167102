using Wadi.Engine;

namespace Wadi.Client.Lobby;

/// <summary>
/// Something to be said to the lobby, and who hears the answer: the methods of that name on any component of the
/// handler. They are given the whole answer; a method that does not exist is passed over.
/// </summary>
public sealed record ServerRequest(
    ServerRequest.Type type, string commandId, NetObject requestData, SceneObject handler, string callback, string errorCallback)
{
    public enum Type
    {
        /// <summary>Said to everybody in the room.</summary>
        PUBLIC_MESSAGE,
        /// <summary>A command, which is answered.</summary>
        EXTENSION,
    }

    public override string ToString() => $"{type} {commandId} {requestData} {handler} {callback}";

    internal void Answer(string method, NetObject reply)
    {
        if (handler.IsDestroyed) return;
        foreach (Component part in handler.Components.ToArray()) part.Call(method, reply);
    }
}

/// <summary>What waits until the lobby has answered the last request.</summary>
public sealed class ServerRequestQueue
{
    private readonly List<ServerRequest> requests = [];

    public void Queue(ServerRequest request) => requests.Add(request);
    public void QueueOnTop(ServerRequest request) => requests.Insert(0, request);
    public void Clear() => requests.Clear();

    /// <summary>The next in line; null when nobody waits.</summary>
    public ServerRequest? Dequeue()
    {
        if (requests.Count == 0) return null;
        ServerRequest next = requests[0];
        requests.RemoveAt(0);
        return next;
    }
}
