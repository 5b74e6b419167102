using System.Net;
using System.Net.WebSockets;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Wadi.Engine;

namespace Wadi.Server;

/// <summary>What a server grants to each of its clients.</summary>
public sealed record ServerLimits
{
    public NetLimits Messages { get; init; } = new() { Bytes = 64 << 10, Values = 10_000 };
    public int MessagesPerSecond { get; init; } = 60;
    public TimeSpan TimeToLogin { get; init; } = TimeSpan.FromSeconds(15);
    public int Connections { get; init; } = 2000;
}

/// <summary>
/// A server on one port: real-time zones for <see cref="NetClient"/>, and whatever plain HTTP routes are added to
/// <see cref="Web"/> before it starts. It may live inside another program, several at a time.
/// </summary>
public sealed class NetServer : IAsyncDisposable
{
    private readonly Dictionary<string, Zone> _zones = [];
    private readonly HashSet<Session> _sessions = [];
    private readonly ServerLimits _limits;
    private Timer? _idleCheck;
    private bool _isStopping;

    /// <param name="port">0 for any free one.</param>
    public NetServer(IPAddress address, int port = 0, ServerLimits? limits = null)
    {
        _limits = limits ?? new();
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(web =>
        {
            web.Listen(address, port);
            web.AddServerHeader = false;
            web.Limits.MaxConcurrentUpgradedConnections = _limits.Connections;
        });
        builder.Services.AddRoutingCore().AddSingleton<IHostLifetime, GuestLifetime>()
            .Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(5));
        Web = builder.Build();
        Web.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(15) });
        Web.Map(Protocol.Path, Serve);
    }

    public WebApplication Web { get; }

    /// <summary>Known once the server has started.</summary>
    public int Port => new Uri(Web.Urls.First()).Port;

    /// <summary>
    /// Held while anything of the server's zones, rooms and sessions is read or changed, so that zones are called one
    /// at a time and never need locks among themselves.
    /// </summary>
    internal Lock Gate { get; } = new();

    public void Add(Zone zone)
    {
        lock (Gate) _zones.Add(zone.Name, zone);
    }

    public async Task Start()
    {
        await Web.StartAsync();
        _idleCheck = new(_ => EndIdleSessions(), null, TimeSpan.Zero, TimeSpan.FromSeconds(0.25));
    }

    /// <summary>Says goodbye to every client, then stops.</summary>
    public async ValueTask DisposeAsync()
    {
        _idleCheck?.Dispose();
        lock (Gate)
        {
            _isStopping = true;
            foreach (Session session in _sessions) session.End(DisconnectReason.Manual);
        }
        await Web.StopAsync();
        await Web.DisposeAsync();
    }

    internal void Login(Session session, NetObject message)
    {
        if (_zones.TryGetValue(message["zone"].Text, out Zone? zone)) zone.Admit(session, message);
        else session.Refuse(0, "There is no such zone.");
    }

    private async Task Serve(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status426UpgradeRequired;
            return;
        }
        using WebSocket socket = await context.WebSockets.AcceptWebSocketAsync();
        var link = new NetLink(socket, _limits.Messages);
        var session = new Session(this, link, _limits, context.Connection.RemoteIpAddress ?? IPAddress.None);
        lock (Gate)
        {
            _sessions.Add(session);
            if (_isStopping) session.End(DisconnectReason.Manual);
        }
        DisconnectReason reason = DisconnectReason.Unknown;
        try
        {
            reason = await link.Run(session.Receive);
        }
        catch (NetFormatException fault)
        {
            Log.Warning($"{session} sent {fault.Message}.");
        }
        finally
        {
            lock (Gate)
            {
                _sessions.Remove(session);
                session.End(reason);
            }
        }
    }

    private void EndIdleSessions()
    {
        lock (Gate)
            foreach (Session session in _sessions)
                if (session.IsIdle) session.End(DisconnectReason.Idle);
    }

    /// <summary>Leaves signals such as Ctrl+C to the program that the server lives in.</summary>
    private sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancel) => Task.CompletedTask;
        public Task StopAsync(CancellationToken cancel) => Task.CompletedTask;
    }
}
