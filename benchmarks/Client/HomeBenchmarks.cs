using System.Text;
using BenchmarkDotNet.Attributes;
using Wadi.Client.Shell;
using Wadi.Engine;
using Wadi.Gallery;
using Wadi.Rules;

/// <summary>What one frame of the home screen costs before it goes to the graphics card.</summary>
[MemoryDiagnoser, ShortRunJob]
public class HomeBenchmarks
{
    private readonly Application _application = new();
    private GuestHouse _house = null!;
    private int _frame;

    [GlobalSetup]
    public void Open()
    {
        _application.Texts.Load(Encoding.UTF8.GetBytes(DataFiles.Packaged.GetDataString(TextTables.Joined)));
        _application.Screen.SetWindow(640, 1024);
        _house = new();
        _house.Receive(_application);
        Shots.All["home"](_application);
        for (int i = 0; i < 900; i++) Rest();
        for (int i = 0; i < 900; i++) Swipe();
    }

    [GlobalCleanup]
    public void Close()
    {
        _application.Dispose();
        _house.Dispose();
    }

    [Benchmark]
    public void Rest() => _application.Frame(1 / 60.0);

    /// <summary>A finger pushes the pages to and fro.</summary>
    [Benchmark]
    public void Swipe()
    {
        int step = _frame++ % 120;
        float way = step < 60 ? step : 120 - step;
        _application.Input.Feed(new TouchEvent(0, step == 0 ? TouchPhase.Began : step == 119 ? TouchPhase.Ended : TouchPhase.Moved, new(500 - way * 6, 600)));
        _application.Frame(1 / 60.0);
    }
}
