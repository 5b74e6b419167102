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
        Parallel.For(int.Parse(first), int.Parse(last) + 1, new() { MaxDegreeOfParallelism = 8 }, seed =>
        {
            if (RandomBattles.FindDifference(seed) is not { } difference) return;
            Interlocked.Increment(ref faults);
            Console.WriteLine(difference);
        });
        Console.WriteLine($"{faults} battles differ.");
        return faults == 0 ? 0 : 1;
    default:
        BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length > 0 ? args : ["--filter", "*"]);
        return 0;
}
