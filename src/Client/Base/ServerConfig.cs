using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>
/// Where servers are and what they ask for. The program sets it before anything else runs; by default everything is
/// on this machine.
/// </summary>
public sealed class Deployment
{
    public string HOST_DEV { get; set; } = "127.0.0.1";
    public string HOST_STAGE { get; set; } = "127.0.0.1";
    public string HOST_PROD { get; set; } = "127.0.0.1";
    public string STATUS_SERVER_IP_DEV { get; set; } = "127.0.0.1";
    public string STATUS_SERVER_IP_PROD { get; set; } = "127.0.0.1";

    /// <summary>The lobby's port, on every host; known once <see cref="Ready"/> is done.</summary>
    public int Port { get; set; } = 443;

    /// <summary>Whether everything that goes over the line is encrypted.</summary>
    public bool IsSecure { get; set; }

    /// <summary>Ends when the servers can be asked: this machine's own takes a moment to start.</summary>
    public Task Ready { get; set; } = Task.CompletedTask;

    /// <summary>Capital letters and digits, 16 of them. Never written into code or logs.</summary>
    public string ZonePassword { get; set; } = "";

    /// <summary>Goes to one server for everything.</summary>
    public void Use(Uri server)
    {
        HOST_DEV = HOST_STAGE = HOST_PROD = server.Host;
        STATUS_SERVER_IP_DEV = STATUS_SERVER_IP_PROD = server.Authority;
        (Port, IsSecure) = (server.Port, server.Scheme == Uri.UriSchemeHttps);
    }
}

/// <summary>The servers that this build talks to, and what it says about itself.</summary>
public sealed class ServerConfig
{
    public enum Environment { DEVELOPMENT, STAGE, PRODUCTION, CLIENT }

    public const string version = "1.7";
    public const int httpPort = 80;
    public const Environment env = Environment.PRODUCTION;
    public const string market = "ar";
    public const string buildCode = "17242206";

    public string host { get; private set; } = "";
    public int port => Application.Current.Get<Deployment>().Port;
    public string zoneName { get; } = "vxLobby";

    private readonly string zonePassword = Application.Current.Get<Deployment>().ZonePassword;

    private ServerConfig() { }

    /// <summary>None until <see cref="Init"/> has run.</summary>
    public static ServerConfig? Instance
    {
        get => Application.Current.Slot<ServerConfig>() as ServerConfig;
        private set => Application.Current.Slot<ServerConfig>() = value;
    }

    public static void Init()
    {
        ServerConfig config = Instance ??= new();
        Deployment hosts = Application.Current.Get<Deployment>();
        config.host = env switch
        {
            Environment.PRODUCTION => hosts.HOST_PROD,
            Environment.STAGE => hosts.HOST_STAGE,
            Environment.DEVELOPMENT => hosts.HOST_DEV,
            _ => config.host,
        };
        Log.Info($"Build Code: {buildCode} {System.Environment.Version}");
    }

    public static bool IsDev() => env == Environment.DEVELOPMENT;
    public static bool IsStage() => env == Environment.STAGE;
    public static bool IsProd() => env == Environment.PRODUCTION;
    public static string GetGameMarket() => market;

    public string GetMarket() => market;
    public Environment GetEnvironment() => env;
    public string GetVersion() => version;
    public string GetBuildCode() => buildCode;
    public int GetHTTPPort() => httpPort;
    public string GetHostIP() => host;
    public int GetPort() => port;
    public string GetZoneName() => zoneName;
    public string GetZonePassword() => zonePassword;

    /// <summary>Who is asked whether the servers are being looked after.</summary>
    public static string GetStatusHost()
    {
        Deployment hosts = Application.Current.Get<Deployment>();
        return IsProd() ? hosts.STATUS_SERVER_IP_PROD : hosts.STATUS_SERVER_IP_DEV;
    }
}
