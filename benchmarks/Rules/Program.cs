using BenchmarkDotNet.Running;
using Wadi.Rules.Tests;

// dotnet run -c Release --project benchmarks/Rules
// With "-- hash" it plays a whole battle and prints the sum of its state, which every machine and build must share.
// With "-- battles 100 300" it plays the random battles of those seeds, eight at a time, and tells where two devices part.
switch (args)
{
    case ["hash"]:
        Console.WriteLine(new Scripted().PlayTo(Scripted.AllSteps).Hash);
        return 0;
    case ["battles", string first, string last]:
        int faults = 0;
        // Battles tell how they go back in time, which nobody wants to read here.
        TextWriter console = Console.Out;
        Console.SetOut(TextWriter.Null);
        Parallel.For(int.Parse(first), int.Parse(last) + 1, new() { MaxDegreeOfParallelism = 8 }, seed =>
        {
            if (RandomBattles.FindDifference(seed) is not { } difference) return;
            Interlocked.Increment(ref faults);
            console.WriteLine(difference);
        });
        console.WriteLine($"{faults} battles differ.");
        return faults == 0 ? 0 : 1;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length > 0 ? args : ["--filter", "*"]);
        return 0;
}
