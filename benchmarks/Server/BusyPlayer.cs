using System.Diagnostics;
using System.Net.WebSockets;
using System.Threading.Channels;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Server.Benchmarks;

/// <summary>A player's connection without a game behind it.</summary>
internal sealed class BusyPlayer
{
    private readonly Channel<NetObject> _answers = Channel.CreateUnbounded<NetObject>();
    private readonly NetLink _link;

    private BusyPlayer(ClientWebSocket socket)
    {
        _link = new(socket, new());
        _ = _link.Run(message => _answers.Writer.WriteAsync(message).AsTask());
    }

    public static async Task<BusyPlayer> Login(int port)
    {
        var socket = new ClientWebSocket();
        await socket.ConnectAsync(new($"ws://127.0.0.1:{port}{Protocol.Path}"), default);
        var player = new BusyPlayer(socket);
        NetObject data = new() { ["v"] = new Versioning("1.7").Version, ["pin"] = -1 };
        player._link.Send(MessageKind.Login, new() { ["zone"] = "vxLobby", ["name"] = "-1", ["password"] = "", ["data"] = data });
        NetObject answer = await player._answers.Reader.ReadAsync();
        return answer["kind"].Int == (int)MessageKind.LoggedIn ? player : throw new InvalidOperationException(answer.ToString());
    }

    /// <summary>Sends a command in every pause, from a moment of its own on.</summary>
    /// <returns>How long the answers took.</returns>
    public async Task<List<TimeSpan>> Play(TimeSpan pause, TimeSpan duration)
    {
        List<TimeSpan> times = [];
        await Task.Delay(pause * Random.Shared.NextDouble());
        for (TimeSpan played = TimeSpan.Zero; played < duration; played += pause)
        {
            (string command, NetObject data) = Random.Shared.Next(4) switch
            {
                0 => ("ldu", new NetObject()),
                1 => ("gtul", []),
                2 => ("std", new() { ["id"] = Random.Shared.Next(3) }),
                _ => ("adtd", new() { ["data"] = $"event {Random.Shared.Next()}" }),
            };
            long start = Stopwatch.GetTimestamp();
            _link.Send(MessageKind.Extension, new() { ["command"] = command, ["data"] = data });
            NetObject answer = await _answers.Reader.ReadAsync();
            times.Add(Stopwatch.GetElapsedTime(start));
            if (answer["data"]["errorCode"].Int != ServerError.SUCCESS) throw new InvalidOperationException(answer.ToString());
            await Task.Delay(pause);
        }
        return times;
    }
}
