using BenchmarkDotNet.Attributes;
using Wadi.Engine;
using Wadi.Gallery;

/// <summary>What a frame costs in which the gallery's 5,000 mixed rows scroll by, and what it costs to put them there.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ListBenchmarks
{
    private readonly Application _application = new();
    private EnhanceScrollContent _list = null!;
    private float _way = -20;

    [GlobalSetup]
    public void Open()
    {
        GalleryScreen.Open(_application, "lists");
        for (_application.Frame(0); _application.Assets.IsLoading; _application.Frame(0)) Thread.Sleep(5);
        _list = _application.Scene.FindAll<EnhanceScrollContent>()[0];
        // Every row is in sight once.
        for (int i = 0; i < 30_000; i++) Scrolling();
        Console.WriteLine($"// {_list.Count} rows, {_application.Drawing.List.QuadCount} quads in {_application.Drawing.List.BatchCount} batches");
    }

    [GlobalCleanup]
    public void Close() => _application.Dispose();

    [Benchmark]
    public void AtRest() => _application.Frame(1 / 60.0);

    /// <summary>1,200 units a second, to one end and back.</summary>
    [Benchmark]
    public void Scrolling()
    {
        if (_list.IsAtBottom() && _way > 0 || _list[0].isVisible && _way < 0) _way = -_way;
        _list.scrollView.MoveBy(new(0, _way));
        _application.Frame(1 / 60.0);
    }
}
