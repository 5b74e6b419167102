using BenchmarkDotNet.Attributes;
using Wadi.Client.Home;
using Wadi.Client.Shell;
using Wadi.Engine;
using Wadi.Gallery;

/// <summary>What a frame of the full shop costs, with its countdowns and the glitter on its chests.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ShopBenchmarks
{
    private readonly GuestHouse _house = new();
    private readonly Application _application = new();
    private ScrollView _page = null!;
    private float _way = 20;

    [GlobalSetup]
    public void Open()
    {
        _house.Receive(_application);
        Shots.All["shop"](_application);
        _page = ScrollerManager.Instance.GetScrollViewByPageType(Pages.Shop);
        for (int i = 0; i < 600 || _application.Assets.IsLoading; i++) Scrolling();
        Console.WriteLine($"// {_application.Drawing.List.QuadCount} quads in {_application.Drawing.List.BatchCount} batches");
    }

    [GlobalCleanup]
    public void Close()
    {
        _application.Dispose();
        _house.Dispose();
    }

    [Benchmark]
    public void AtRest() => _application.Frame(1 / 60.0);

    /// <summary>1,200 units a second, to one end and back.</summary>
    [Benchmark]
    public void Scrolling()
    {
        System.Numerics.Vector2 place = _page.Panel.ClipOffset, next = place - new System.Numerics.Vector2(0, _way);
        if (_page.Nearest(next) != next) _way = -_way;
        _page.MoveBy(new(0, _way));
        _application.Frame(1 / 60.0);
    }
}
