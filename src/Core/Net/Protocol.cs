namespace Wadi.Core;

/// <summary>
/// All that a client and a server say to each other. A message is one binary WebSocket message: a
/// <see cref="NetObject"/> whose "kind" is one of these numbers, with the keys named here. "data" is an object of the
/// callers' own. A side that ends the connection says why in the WebSocket's own goodbye, as the name of a
/// <see cref="DisconnectReason"/>.
/// </summary>
public enum MessageKind
{
    /// <summary>Client: "zone", "name", "password", "data". Nothing else is heard before it.</summary>
    Login = 1,
    /// <summary>Server: "data".</summary>
    LoggedIn,
    /// <summary>Server: "code", "text". The client may try again.</summary>
    LoginRefused,

    /// <summary>Client: "command", "data", a request to the zone. Server: the same, an answer.</summary>
    Extension,
    /// <summary>Client: "room", "text", "data", something said to a room. Server: "scope", "from", "text", "data".</summary>
    Message,

    /// <summary>Client: "room".</summary>
    JoinRoom,
    /// <summary>Server: "room".</summary>
    JoinRefused,
    /// <summary>Server: "room", "variables", "users" with "name" and "variables" each, the new one included.</summary>
    RoomJoined,
    /// <summary>Client: "room", a wish. Server: "room", the client is no longer in it.</summary>
    RoomLeft,
    /// <summary>Server: "room", "name", "variables".</summary>
    UserEntered,
    /// <summary>Server: "room", "name".</summary>
    UserLeft,

    /// <summary>Client: "variables", changes to its own. Server: also "room" and "name". Null removes a variable.</summary>
    UserVariables,
    /// <summary>Both: "room", "variables", the changes. Null removes a variable.</summary>
    RoomVariables,
    /// <summary>Server: "room", "items", objects that have come up in the room.</summary>
    ItemsAdded,

    /// <summary>Client: "time" by its own clock. Server: the same back.</summary>
    Ping,
}

/// <summary>Who speaks in a message.</summary>
public enum MessageScope { Public, Private, Moderator, Administrator }

/// <summary>Why a connection ended.</summary>
public enum DisconnectReason
{
    /// <summary>The line broke.</summary>
    Unknown,
    /// <summary>Nothing was heard from the client for too long.</summary>
    Idle,
    Kick,
    Ban,
    /// <summary>A side ended it without blame: the player left, the server stops.</summary>
    Manual,
}

public static class Protocol
{
    /// <summary>Where a server takes its connections.</summary>
    public const string Path = "/net";

    public static byte[] Encode(MessageKind kind, NetObject message)
    {
        message["kind"] = (int)kind;
        return NetCodec.Encode(message);
    }
}
