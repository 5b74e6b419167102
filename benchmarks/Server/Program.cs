using System.Diagnostics;
using System.Globalization;
using Wadi.Server.Benchmarks;

if (args is ["battles"])
{
    ManyBattles.Measure();
    return;
}

if (args is ["rankings", ..])
{
    await ManyAccounts.Measure(args.ElementAtOrDefault(1));
    return;
}

// Two thousand players on one server, each with a command every ten seconds. The server is a process of its own, on an
// SQLite file or on the database whose address is given.
const int Players = 2000, LoginsAtOnce = 50;
TimeSpan pause = TimeSpan.FromSeconds(10), duration = TimeSpan.FromSeconds(30);

string file = Path.Combine(Path.GetTempPath(), $"wadi-{Guid.NewGuid():N}.db");
using var server = new ServerProcess(args.Length > 0 ? args[0] : file);
double memoryBefore = server.Megabytes;

var players = new BusyPlayer[Players];
long start = Stopwatch.GetTimestamp();
await Parallel.ForAsync(0, Players, new ParallelOptions { MaxDegreeOfParallelism = LoginsAtOnce }, async (i, _) => players[i] = await BusyPlayer.Login(server.Port));
Console.WriteLine($"{Players} new players logged in within {Stopwatch.GetElapsedTime(start).TotalSeconds:0.0} s");

double processorBefore = server.ProcessorSeconds;
TimeSpan[] times = [.. (await Task.WhenAll(players.Select(player => player.Play(pause, duration)))).SelectMany(static times => times).Order()];
Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"""
    {times.Length} commands in {duration.TotalSeconds} s: median {At(0.5):0.00} ms, 99th percentile {At(0.99):0.0} ms, longest {At(1):0.0} ms
    memory: {memoryBefore:0} MB before, {server.Megabytes:0} MB with everybody: {(server.Megabytes - memoryBefore) * 1024 / Players:0} KB for each player
    processor: {(server.ProcessorSeconds - processorBefore) / duration.TotalSeconds * 100:0} % of one core
    """));
foreach (string left in Directory.GetFiles(Path.GetTempPath(), Path.GetFileName(file) + "*")) File.Delete(left);

double At(double share) => times[(int)((times.Length - 1) * share)].TotalMilliseconds;
