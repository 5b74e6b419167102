using BenchmarkDotNet.Running;

// dotnet run -c Release --project benchmarks/Client
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args.Length > 0 ? args : ["--filter", "*"]);
