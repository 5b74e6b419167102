using BenchmarkDotNet.Attributes;
using Wadi.Engine;

/// <summary>Measures one frame of the home screen without the work of the graphics card.</summary>
[MemoryDiagnoser, ShortRunJob]
public class HomeScreenBenchmarks : ClientBenchmarkBase
{
    private int _frame;

    [GlobalSetup]
    public void Open()
    {
        Show("home");
        for (int i = 0; i < 900; i++) RunFrameWithoutInput();
        for (int i = 0; i < 900; i++) RunFrameWhileSwiping();
    }

    [Benchmark]
    public void RunFrameWithoutInput() => RunFrame();

    /// <summary>A finger drags the pages to and fro.</summary>
    [Benchmark]
    public void RunFrameWhileSwiping()
    {
        int step = _frame++ % 120;
        float way = step < 60 ? step : 120 - step;
        Game.Input.QueueEvent(new TouchEvent(0, step == 0 ? TouchPhase.Began : step == 119 ? TouchPhase.Ended : TouchPhase.Moved, new(500 - way * 6, 600)));
        RunFrame();
    }
}
