using System.Diagnostics;
using System.Net;
using Wadi.Engine;

namespace Wadi.Server;

/// <summary>One client's connection and, once it has logged in, the user behind it.</summary>
public sealed class Session
{
    private readonly NetServer _server;
    private readonly NetLink _link;
    private readonly ServerLimits _limits;
    private long _lastHeard = Stopwatch.GetTimestamp(), _second;
    private int _heardInSecond;
    private bool _hasEnded;

    internal Session(NetServer server, NetLink link, ServerLimits limits, IPAddress address) =>
        (_server, _link, _limits, Address) = (server, link, limits, address);

    public IPAddress Address { get; }

    /// <summary>The user's name, unique in the zone; empty before the login.</summary>
    public string Name { get; private set; } = "";
    public NetObject Variables { get; } = [];

    /// <summary>Whatever the zone wants to remember about the user.</summary>
    public object? Tag { get; set; }

    public Room[] Rooms
    {
        get { lock (_server.Gate) return [.. InRooms]; }
    }

    /// <summary>Kept by the rooms themselves.</summary>
    internal List<Room> InRooms { get; } = [];
    internal Zone? Zone { get; private set; }
    internal bool IsIdle => Stopwatch.GetElapsedTime(_lastHeard) > (Zone?.IdleTime ?? _limits.TimeToLogin);

    /// <summary>Answers a command, or sends one unasked.</summary>
    public void Answer(string command, NetObject data) => Send(MessageKind.Extension, new() { ["command"] = command, ["data"] = data });

    public void Tell(MessageScope scope, string text, NetObject? data = null, string from = "") => Send(Message(scope, text, data, from));

    /// <summary>Changes the user's variables and tells the rooms that the user is in.</summary>
    public void SetVariables(NetObject changes)
    {
        lock (_server.Gate)
        {
            Variables.Apply(changes);
            foreach (Room room in InRooms)
                room.Send(MessageKind.UserVariables, new() { ["room"] = room.Name, ["name"] = Name, ["variables"] = changes });
        }
    }

    /// <summary>Ends the connection; the client is told why. The zone hears of it within this call.</summary>
    public void End(DisconnectReason reason)
    {
        lock (_server.Gate)
        {
            if (_hasEnded) return;
            _hasEnded = true;
            _link.Close(reason);
            foreach (Room room in Rooms) room.Remove(this);
            Zone?.Dismiss(this, reason);
        }
    }

    public override string ToString() => Name == "" ? Address.ToString() : $"{Name} ({Address})";

    internal static byte[] Message(MessageScope scope, string text, NetObject? data, string from) =>
        Protocol.Encode(MessageKind.Message, new() { ["scope"] = (int)scope, ["from"] = from, ["text"] = text, ["data"] = data });

    internal void Enter(Zone zone, string name) => (Zone, Name) = (zone, name);
    internal void Refuse(int code, string text) => Send(MessageKind.LoginRefused, new() { ["code"] = code, ["text"] = text });
    internal void Send(MessageKind kind, NetObject message) => _link.Send(kind, message);
    internal void Send(byte[] message) => _link.Send(message);

    internal void Receive(NetObject message)
    {
        lock (_server.Gate)
        {
            if (_hasEnded) return;
            if (IsTooFast())
            {
                Log.Warning($"{this} sends too much.");
                End(DisconnectReason.Kick);
                return;
            }
            try
            {
                Handle((MessageKind)message["kind"].Int, message);
            }
            catch (Exception fault)
            {
                Log.Error($"{message["kind"]} of {this}", fault);
            }
        }
    }

    private void Handle(MessageKind kind, NetObject message)
    {
        if (kind == MessageKind.Ping)
        {
            Send(kind, message);
            return;
        }
        if (Zone == null)
        {
            if (kind == MessageKind.Login) _server.Login(this, message);
            else End(DisconnectReason.Kick);
            return;
        }
        _lastHeard = Stopwatch.GetTimestamp();
        Zone.Handle(this, InRooms.Find(room => room.Name == message["room"].Text), kind, message);
    }

    private bool IsTooFast()
    {
        long second = Environment.TickCount64 / 1000;
        if (second != _second) (_second, _heardInSecond) = (second, 0);
        return ++_heardInSecond > _limits.MessagesPerSecond;
    }
}
