using System.Diagnostics;
using System.Net.WebSockets;

namespace Wadi.Engine;

/// <summary>
/// The client's end of one connection to a server: made, connected, used and thrown away. The network is worked in the
/// background; what comes in waits until <see cref="Pump"/> hands it to the listeners on the caller's thread. Once the
/// loss of the connection has been told, or the owner has called <see cref="Disconnect"/>, nothing more is told.
/// </summary>
/// <param name="errands">Told when the server owes an answer. Only for a server that answers every request.</param>
public sealed partial class NetClient(Errands? errands = null) : IDisposable
{
    private static readonly TimeSpan KeepAlive = TimeSpan.FromSeconds(15);

    private readonly Inbox _arrived = new();
    private readonly CancellationTokenSource _over = new();
    private readonly Lock _gate = new();
    private NetLink? _link;
    private string? _zone;

    /// <summary>How many answers the server owes.</summary>
    private int _owed;

    /// <summary>False as soon as the line has broken, even before the listeners are told.</summary>
    public bool IsConnected => _link is { IsOpen: true };

    /// <summary>The line runs through a proxy, as in many schools and offices.</summary>
    public bool IsTunnelled { get; private set; }

    /// <summary>Starts to connect; <see cref="Connected"/> tells how it went.</summary>
    public void Connect(string host, int port, bool isSecure, string zone, double secondsAtMost = 15)
    {
        if (_zone != null) throw new InvalidOperationException("A client connects once.");
        _zone = zone;
        Owe();
        _ = Task.Run(() => Live(host, port, isSecure, TimeSpan.FromSeconds(secondsAtMost)));
    }

    /// <summary>Ends the connection for good. What has already come in is dropped.</summary>
    public void Disconnect()
    {
        _link = null;
        _over.Cancel();
        SettleAll();
    }

    public void Dispose() => Disconnect();

    /// <summary>Tells the listeners what has come in since the last call.</summary>
    public void Pump() => _arrived.Run(_over.Token);

    public void Login(string name, string password, NetObject? data = null) =>
        Ask(MessageKind.Login, new() { ["zone"] = _zone, ["name"] = name, ["password"] = password, ["data"] = data });

    /// <summary>Sends a command to the zone, which may answer through <see cref="Answered"/>.</summary>
    public void Request(string command, NetObject? data = null) =>
        Ask(MessageKind.Extension, new() { ["command"] = command, ["data"] = data });

    /// <summary>Says something to everybody in the room joined last.</summary>
    public void Say(string text, NetObject? data = null) =>
        _link?.Send(MessageKind.Message, new() { ["room"] = LastRoom?.Name, ["text"] = text, ["data"] = data });

    public void JoinRoom(string room) => _link?.Send(MessageKind.JoinRoom, new() { ["room"] = room });
    public void LeaveRoom(string room) => _link?.Send(MessageKind.RoomLeft, new() { ["room"] = room });

    /// <summary>Asks for changes to the client's own variables; null removes one.</summary>
    public void SetUserVariables(NetObject changes) => _link?.Send(MessageKind.UserVariables, new() { ["variables"] = changes });

    /// <summary>Asks for changes to a room's variables; null removes one.</summary>
    public void SetRoomVariables(string room, NetObject changes) =>
        _link?.Send(MessageKind.RoomVariables, new() { ["room"] = room, ["variables"] = changes });

    /// <summary>Measures the way to the server and back; <see cref="PingMeasured"/> tells it.</summary>
    public void MeasurePing() => _link?.Send(MessageKind.Ping, new() { ["time"] = Stopwatch.GetTimestamp() });

    private void Ask(MessageKind kind, NetObject question)
    {
        Owe();
        _link?.Send(kind, question);
        // A broken line brings no answer.
        if (!IsConnected) Settle();
    }

    private void Owe()
    {
        lock (_gate) _owed++;
        errands?.Begin();
    }

    /// <summary>One answer has come. The next question may have been asked already.</summary>
    private void Settle()
    {
        lock (_gate)
        {
            if (_owed == 0) return;
            _owed--;
        }
        errands?.End();
    }

    private void SettleAll()
    {
        while (Volatile.Read(ref _owed) > 0) Settle();
    }

    private async Task Live(string host, int port, bool isSecure, TimeSpan timeToConnect)
    {
        using var socket = new ClientWebSocket();
        try
        {
            await Open(socket, new UriBuilder(isSecure ? "wss" : "ws", host, port, Protocol.Path).Uri, timeToConnect);
        }
        catch (Exception fault)
        {
            // What lies within tells where the line ended, which may be a proxy.
            Report(LogLevel.Warning, $"No connection to {host}:{port}: {(fault.InnerException ?? fault).Message}");
            _arrived.Post(() => Tell(Connected, static listener => listener(false)));
            Settle();
            return;
        }
        var link = new NetLink(socket, new());
        using (_over.Token.Register(() => link.Close(DisconnectReason.Manual))) await Use(link);
    }

    private async Task Open(ClientWebSocket socket, Uri address, TimeSpan timeToConnect)
    {
        socket.Options.KeepAliveInterval = socket.Options.KeepAliveTimeout = KeepAlive;
        var proxy = new OutwardProxy();
        IsTunnelled = !proxy.IsBypassed(address) && proxy.GetProxy(address) != null;
        socket.Options.Proxy = proxy;
        using var end = CancellationTokenSource.CreateLinkedTokenSource(_over.Token);
        end.CancelAfter(timeToConnect);
        await socket.ConnectAsync(address, end.Token);
    }

    private async Task Use(NetLink link)
    {
        _arrived.Post(() =>
        {
            _link = link;
            Tell(Connected, static listener => listener(true));
        });
        Settle();
        DisconnectReason reason = DisconnectReason.Unknown;
        try
        {
            reason = await link.Run(message =>
            {
                long now = Stopwatch.GetTimestamp();
                _arrived.Post(() => Receive(message, now));
                if ((MessageKind)message["kind"].Int is MessageKind.LoggedIn or MessageKind.LoginRefused or MessageKind.Extension) Settle();
                return Task.CompletedTask;
            });
        }
        catch (NetFormatException fault)
        {
            Report(LogLevel.Error, $"The server sent {fault.Message}.");
        }
        _arrived.Post(() =>
        {
            Tell(ConnectionLost, listener => listener(reason));
            Disconnect();
        });
        SettleAll();
    }

    private void Report(LogLevel level, string line) => _arrived.Post(() => Tell(Logged, listener => listener(level, line)));
}
