using System.Numerics;
using BenchmarkDotNet.Attributes;
using Wadi.Client.Home;
using Wadi.Engine;

/// <summary>Measures one frame of a full shop, with its countdowns and the glitter on its chests.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ShopPageBenchmarks : ClientBenchmarkBase
{
    private ScrollView _scrollView = null!;
    private float _scrollStep = 20;

    [GlobalSetup]
    public void Open()
    {
        Show("shop");
        _scrollView = ScrollerManager.Instance.GetScrollViewByPageType(Pages.Shop);
        for (int i = 0; i < 600 || Game.Assets.IsLoading; i++) RunFrameWhileScrolling();
        Console.WriteLine($"// {Game.SceneDrawer.List.QuadCount} quads in {Game.SceneDrawer.List.BatchCount} batches");
    }

    [Benchmark]
    public void RunFrameWithoutInput() => RunFrame();

    /// <summary>Scrolls by 1,200 units a second, to one end of the page and back.</summary>
    [Benchmark]
    public void RunFrameWhileScrolling()
    {
        Vector2 next = _scrollView.Panel.ClipOffset - new Vector2(0, _scrollStep);
        if (_scrollView.GetNearestValidPosition(next) != next) _scrollStep = -_scrollStep;
        _scrollView.ScrollBy(new(0, _scrollStep));
        RunFrame();
    }
}
