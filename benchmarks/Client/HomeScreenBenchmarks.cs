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

    /// <summary>Runs a frame while a finger drags the pages to the left and back to the right.</summary>
    [Benchmark]
    public void RunFrameWhileSwiping()
    {
        int frame = _frame++ % 120, framesFromStart = frame < 60 ? frame : 120 - frame;
        TouchPhase phase = frame == 0 ? TouchPhase.Began : frame == 119 ? TouchPhase.Ended : TouchPhase.Moved;
        Game.Input.QueueEvent(new TouchEvent(0, phase, new(500 - framesFromStart * 6, 600)));
        RunFrame();
    }
}
