using Wadi.Engine;

namespace Wadi.Server;

/// <summary>Users who share variables and hear the same.</summary>
public sealed class Room
{
    private readonly Zone _zone;
    private readonly List<Session> _users = [];

    internal Room(Zone zone, string name) => (_zone, Name) = (zone, name);

    public string Name { get; }
    public NetObject Variables { get; } = [];

    public Session[] Users
    {
        get { lock (_zone.Gate) return [.. _users]; }
    }

    public void Add(Session user)
    {
        lock (_zone.Gate)
        {
            if (_users.Contains(user)) return;
            Send(MessageKind.UserEntered, new() { ["room"] = Name, ["name"] = user.Name, ["variables"] = user.Variables });
            _users.Add(user);
            user.InRooms.Add(this);
            user.Send(MessageKind.RoomJoined, new()
            {
                ["room"] = Name,
                ["variables"] = Variables,
                ["users"] = _users.Select(static one => new NetObject { ["name"] = one.Name, ["variables"] = one.Variables }).ToArray(),
            });
        }
    }

    public void Remove(Session user)
    {
        lock (_zone.Gate)
        {
            if (!_users.Remove(user)) return;
            user.InRooms.Remove(this);
            user.Send(MessageKind.RoomLeft, new() { ["room"] = Name });
            Send(MessageKind.UserLeft, new() { ["room"] = Name, ["name"] = user.Name });
        }
    }

    /// <summary>Changes variables and tells everybody; null removes one.</summary>
    public void SetVariables(NetObject changes)
    {
        lock (_zone.Gate)
        {
            Variables.Apply(changes);
            Send(MessageKind.RoomVariables, new() { ["room"] = Name, ["variables"] = changes });
        }
    }

    /// <summary>Shows everybody objects that have come up; nothing is kept of them.</summary>
    public void AddItems(params NetObject[] items) => Send(MessageKind.ItemsAdded, new() { ["room"] = Name, ["items"] = items });

    public void Tell(MessageScope scope, string text, NetObject? data = null, string from = "") =>
        Send(Session.Message(scope, text, data, from));

    internal void Send(MessageKind kind, NetObject message) => Send(Protocol.Encode(kind, message));

    private void Send(byte[] message)
    {
        lock (_zone.Gate)
            foreach (Session user in _users) user.Send(message);
    }
}
