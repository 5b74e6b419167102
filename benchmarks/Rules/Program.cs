using BenchmarkDotNet.Running;
using Wadi.Rules.Tests;

// dotnet run -c Release --project benchmarks/Rules
// With "-- hash" it plays a whole battle and prints the sum of its state, which every machine and build must share.
if (args is ["hash"]) Console.WriteLine(new Scripted().PlayTo(Scripted.AllSteps).Hash);
else
    BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length > 0 ? args : ["--filter", "*"]);
