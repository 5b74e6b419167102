using System.Numerics;

namespace Wadi.Engine.Tests;

public sealed class ScenePictureTests : IDisposable
{
    private readonly Application _application = new();

    public ScenePictureTests()
    {
        _application.Scene.Add(new Camera { HalfVisibleHeight = 512 });
        // The sprite "Unit" is 20 x 10 units large. Its second colour variant draws another sprite (a patch) over the right half.
        _application.Atlases.CreateAlias("test", Atlas.Read("test", """
            sheet	test.png	100	100	1
            sprite	Unit	0	0	20	10	0	0	20	10
            patch	2	40	0	10	10	10	0
            sprite	Trimmed	50	50	8	4	10	3	20	10
            """));
    }

    public void Dispose() => _application.Dispose();

    private Vertex[] Draw(ScenePicture picture)
    {
        _application.Scene.Add(picture);
        _application.RunFrame(0.01);
        Assert.All(_application.GetDrawnVertices(), corner =>
            Assert.True(picture.Bounds.Grow(0.01f).Contains(corner.Position), $"{corner.Position} is outside {picture.Bounds}"));
        picture.Object.Destroy();
        return _application.GetDrawnVertices();
    }

    private static (float Left, float Right) GetLeftAndRightEdge(IEnumerable<Vertex> corners) =>
        (corners.Min(static corner => corner.Position.X), corners.Max(static corner => corner.Position.X));

    [Theory]
    [InlineData(false, 1, 1)]
    [InlineData(false, 2, 0.5f)]
    [InlineData(true, 1, 1)]
    [InlineData(true, 0.5f, 3)]
    public void TeamColoredPartOfAPictureStaysAtItsPlace(bool isMirrored, float scaleX, float scaleY)
    {
        Vertex[] corners = Draw(
            new ScenePicture { Sprite = "Unit", ColorVariant = 2, IsMirrored = isMirrored, SpriteScale = new(scaleX, scaleY) });
        Assert.Equal(8, corners.Length);
        (float left, float right) = GetLeftAndRightEdge(corners[..4]);
        (float, float) patch = GetLeftAndRightEdge(corners[4..]);
        Assert.Equal(20 * scaleX, right - left, 2);
        Assert.Equal(10 * scaleY, corners.Max(static corner => corner.Position.Y) - corners.Min(static corner => corner.Position.Y), 2);
        float middle = (left + right) / 2;
        Assert.Equal(isMirrored ? (left, middle) : (middle, right), patch);
    }

    [Fact]
    public void PictureWithASmallerZIsDrawnInFront()
    {
        foreach (int z in (int[])[1, -5, 5, 0, -1, 2])
            _application.Scene.Add(new ScenePicture { Sprite = "Unit", SpriteScale = new(z + 10, 1), Object = { LocalPosition = new(0, 0, z) } });
        _application.RunFrame(0.01);
        // Each picture is recognized by its width.
        Assert.Equal([5, 2, 1, 0, -1, -5],
            _application.GetDrawnVertices().Chunk(4).Select(static quad => (int)MathF.Round((quad[2].Position.X - quad[0].Position.X) / 20) - 10));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void FirstColorVariantIsDrawnWithoutAPatch(int variant) =>
        Assert.Equal(4, Draw(new ScenePicture { Sprite = "Unit", ColorVariant = variant }).Length);

    [Fact]
    public void AddedColorAndFlashColorAreSummedUp()
    {
        var picture = new ScenePicture
        {
            Sprite = "Unit", Color = new(10, 20, 30, 40), AddedColor = new(50, -50, 0), FlashColor = new(100, 20, 7),
        };
        Assert.All(Draw(picture), static corner => Assert.Equal((new Rgba(10, 20, 30, 40), new ColorOffset(127, -30, 7), 0),
            (corner.Color, corner.AddedColor, corner.Effect.Softness)));
        Assert.All(Draw(new ScenePicture { Sprite = "Unit", UsesAdditiveBlending = true }),
            static corner => Assert.Equal(255, corner.Effect.Softness));
    }

    [Fact]
    public void FlashFadesInAndOut()
    {
        ScenePicture picture = _application.Scene.Add(new ScenePicture { Sprite = "Unit" });
        picture.StartFlash(new(100, 0, -60), 0.2f);
        _application.Run(0.15);
        Assert.Equal(new ColorOffset(75, 0, -45), picture.FlashColor);
        _application.Run(0.1);
        Assert.Equal(new ColorOffset(75, 0, -45), picture.FlashColor);
        _application.Run(0.2);
        Assert.Equal(default, picture.FlashColor);
    }

    /// <summary>The atlas stores only the visible part of the sprite "Trimmed". Its outline must surround this part.</summary>
    [Theory]
    [InlineData("Unit")]
    [InlineData("Trimmed")]
    public void DrawingAnOutlineOrACopyChangesNothingForTheNextPicture(string sprite)
    {
        ScenePicture picture = _application.Scene.Add(new ScenePicture { Sprite = sprite, IsMirrored = true, Color = new(255, 255, 255, 200) });
        var list = new DrawList();
        list.BeginFrame(640, 1024);
        list.Transform = Matrix3x2.CreateTranslation(100, 100);
        picture.DrawOutline(list, Rgba.Black, 2);
        picture.DrawWithAlpha(list, 0.5f);
        Assert.Equal((Matrix3x2.CreateTranslation(100, 100), new Rgba(255, 255, 255, 200)), (list.Transform, picture.Color));
        Assert.Equal((2, 100), (list.QuadCount, list.Vertices[4].Color.A));
        (float Left, float Right) outline = GetLeftAndRightEdge(list.Vertices[..4]), copy = GetLeftAndRightEdge(list.Vertices[4..8]);
        Assert.Equal((copy.Left - 2, copy.Right + 2), outline);
        picture.Object.Active = false;
        picture.DrawOutline(list, Rgba.Black, 2);
        picture.DrawWithAlpha(list, 0.5f);
        Assert.Equal(2, list.QuadCount);
    }
}
