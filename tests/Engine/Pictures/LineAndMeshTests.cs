using System.Numerics;

namespace Wadi.Engine.Tests;

public sealed class LineAndMeshTests : IDisposable
{
    private readonly Application _application = new();

    public LineAndMeshTests()
    {
        _application.Scene.Add(new Camera { HalfVisibleHeight = 512 });
        _application.Atlases.CreateAlias("digits", TestImages.CreateDigitAtlas());
    }

    public void Dispose() => _application.Dispose();

    /// <summary>Draws the shape and returns the corners of its quads in world units.</summary>
    private Vector2[] Draw(Drawable shape)
    {
        _application.Scene.Add(shape);
        _application.RunFrame(0.01);
        return [.. _application.GetDrawnVertices().Select(corner => corner.Position)];
    }

    [Fact]
    public void LineSegmentsShareTheirCornersAtAJoint()
    {
        // The line goes to the right and then upwards. Both segments must end at the same two corner points of the joint (a mitre joint).
        Vector2[] corners = Draw(new Line(new(0, 0), new(100, 0), new(100, 0), new(100, 50)) { Width = 10, Sprite = "1" });
        Assert.Equal([new(0, 5), new(0, -5), new(105, -5), new(95, 5)], corners[..4]);
        Assert.Equal([new(95, 5), new(105, -5), new(105, 50), new(95, 50)], corners[4..]);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 255)]
    public void OnlyLinesWithAdditiveBlendingGlow(bool usesAdditiveBlending, int softness)
    {
        Draw(new Line(new(0, 0), new(100, 0)) { Width = 10, Sprite = "1", UsesAdditiveBlending = usesAdditiveBlending });
        Vertex[] corners = [.. _application.GetDrawnVertices()];
        Assert.Equal(4, corners.Length);
        Assert.All(corners, corner => Assert.Equal(softness, corner.Effect.Softness));
    }

    [Fact]
    public void WidthAndColorOfALineChangeEvenlyAlongItsLength()
    {
        Draw(new Line(new(0, 0), new(100, 0), new(200, 0))
        {
            StartWidth = 10, EndWidth = 20, StartColor = new(200, 0, 0), EndColor = new(0, 0, 200), Sprite = "1",
        });
        var sections = _application.GetDrawnVertices().GroupBy(static corner => corner.Position.X).OrderBy(static corners => corners.Key)
            .Select(static corners => (corners.Key, corners.Max(static corner => corner.Position.Y) * 2, corners.First().Color));
        Assert.Equal([(0, 10, new(200, 0, 0)), (100, 15, new(100, 0, 100)), (200, 20, new(0, 0, 200))], sections);
    }

    /// <summary>A line is not drawn if its bounds are outside the screen.</summary>
    [Theory]
    [InlineData(20)]
    [InlineData(-20)]
    [InlineData(150)]
    public void WholeLineIsWithinItsBounds(float y)
    {
        var line = new Line(new(0, 0), new(100, 0), new(0, y)) { StartWidth = 10, EndWidth = 30, Sprite = "1" };
        Assert.All(Draw(line), corner => Assert.True(line.Bounds.Contains(corner), $"{corner} is outside {line.Bounds}"));
    }

    /// <summary>Lines outside the screen are not drawn. A beam whose target moves must appear as soon as a part of it is on the screen.</summary>
    [Theory]
    [InlineData("moved point")]
    [InlineData("added point")]
    [InlineData("new points")]
    public void LineAppearsWhenItReachesTheScreen(string change)
    {
        var line = new Line(new(2000, 0), new(3000, 0)) { Width = 10, Sprite = "1" };
        Assert.Empty(Draw(line));
        if (change == "moved point") line[1] = default;
        else if (change == "added point") line.Add(default);
        else line.SetPoints(new(2000, 0), default);
        _application.RunFrame(0.01);
        Assert.NotEmpty(_application.GetDrawnVertices());
    }

    [Fact]
    public void EqualPointsOfALineCountAsOne()
    {
        var line = new Line(new(0, 0), new(0, 0), new(100, 0), new(100, 0), new(100, 50), new(100, 50)) { Width = 10, Sprite = "1" };
        Vector2[] corners = Draw(line);
        Assert.Equal([new(0, 5), new(0, -5), new(105, -5), new(95, 5), new(95, 5), new(105, -5), new(105, 50), new(95, 50)], corners);
    }

    [Fact]
    public void SharpCornerOfALineIsCutOffAndFilled()
    {
        Vector2[] corners = Draw(new Line(new(0, 0), new(100, 0), new(0, 20)) { Width = 10, Sprite = "1" });
        Assert.Equal(12, corners.Length);
        Assert.All(corners, corner => Assert.True(corner.X < 106, $"{corner} sticks out"));
        Assert.Equal(corners[2], corners[5]);
    }

    /// <summary>The sprite "1" covers x = 0.1 to 0.2 of its texture. Next to it, there are other sprites, which must not be visible.</summary>
    [Fact]
    public void CornersOfAPatternedLineShowOnlyItsSprite()
    {
        Draw(new Line(new(0, 0), new(100, 0), new(0, 20), new(100, 40)) { Width = 10, Sprite = "1", SpriteRepeatLength = 30, SpriteOffset = 10 });
        Assert.All(_application.GetDrawnVertices(), static corner => Assert.InRange(corner.Uv.X, 0.0999f, 0.2001f));
    }

    [Fact]
    public void PlainLineHasAntiAliasedSides()
    {
        Vector2[] corners = Draw(new Line(new(0, 0), new(100, 0)) { Width = 10 });
        var opacitiesByHeight =
            corners.Zip(_application.SceneDrawer.List.Vertices, (corner, vertex) => (corner.Y, (int)vertex.Color.A)).Distinct().Order();
        Assert.Equal([(-5.5f, 0), (-4.5f, 255), (4.5f, 255), (5.5f, 0)], opacitiesByHeight.ToArray());
        // All vertices must use the same texture coordinate: one point in the middle of the white sprite. If the sprite were scaled down to
        // the line's width instead, the colours of its neighbours in the atlas would become visible.
        Assert.Single(_application.SceneDrawer.List.Vertices.Take(corners.Length).DistinctBy(vertex => vertex.Uv));
    }

    [Fact]
    public void SpriteIsRepeatedAlongALine()
    {
        Vector2[] corners = Draw(new Line(new(0, 0), new(100, 0)) { Width = 10, Sprite = "1", SpriteRepeatLength = 40, SpriteOffset = 10 });
        Assert.Equal([0, 10, 50, 90], corners.Where((_, i) => i % 4 == 0).Select(corner => MathF.Round(corner.X)));
        // Left and right edge of the visible part of the sprite, which covers x = 0.1 to 0.2 of its texture. The first and the last piece are cut.
        Assert.Equal([(0.175f, 0.2f), (0.1f, 0.2f), (0.1f, 0.2f), (0.1f, 0.125f)], _application.GetDrawnVertices().Chunk(4)
            .Select(static quad => (MathF.Round(quad[0].Uv.X, 3), MathF.Round(quad[2].Uv.X, 3))));
    }

    [Fact]
    public void MeshBlendsTheColorsOfItsCorners()
    {
        var mesh = new Mesh { Color = Rgba.FromHex(0x808080) };
        int a = mesh.Add(new(0, 0), Rgba.White), b = mesh.Add(new(10, 0), Rgba.Black), c = mesh.Add(new(0, 10), Rgba.White);
        mesh.AddTriangle(a, b, c);
        mesh.AddQuad(new(20, 0), new(30, 0), new(30, 10), new(20, 10), Rgba.White);
        mesh[c] = mesh[c] with { Position = new(0, 40) };
        Vector2[] corners = Draw(mesh);
        Assert.Equal([new(0, 0), new(10, 0), new(0, 40), new(0, 40)], corners[..4]);
        // Outside each edge, the shape fades out over one pixel (anti-aliasing). This needs one more quad for each edge.
        Assert.Equal([new(0, 0), new(10, 0), new(10, -1), new(0, -1)], corners[4..8]);
        Assert.Equal(new Rect(0, 0, 30, 40), mesh.Bounds);
        Vertex[] drawn = _application.SceneDrawer.List.Vertices;
        Assert.Equal((Rgba.FromHex(0x808080), Rgba.Black, 0), (drawn[0].Color, drawn[1].Color, drawn[6].Color.A));
    }

    [Fact]
    public void MeshWithASpriteShowsItLikeASpriteWidget()
    {
        _application.Scene.Add(new Sprite("1") { Size = new(20, 10) });
        _application.RunFrame(0.01);
        (Vector2, Vector2)[] expected = GetCorners();
        _application.Scene.Root.Children[^1].Destroy();
        var mesh = new Mesh { Sprite = "1", HasSmoothEdges = false, UsesAdditiveBlending = true };
        mesh.AddQuad(new(-10, -5), new(10, -5), new(10, 5), new(-10, 5), Rgba.White);
        Draw(mesh);
        Assert.Equal(expected, GetCorners());
        Assert.All(_application.GetDrawnVertices(), static corner => Assert.Equal(255, corner.Effect.Softness));

        (Vector2, Vector2)[] GetCorners() =>
            [.. _application.GetDrawnVertices().Select(static corner => (corner.Position, corner.Uv))
                .OrderBy(static corner => corner.Position.X).ThenBy(static corner => corner.Position.Y)];
    }

    /// <summary>A mesh whose bounds are outside the visible area is not drawn, so the bounds must follow each change.</summary>
    [Fact]
    public void BoundsOfAMeshFollowItsCorners()
    {
        var mesh = new Mesh();
        Assert.Equal(default, mesh.Bounds);
        mesh.AddQuad(new(0, 0), new(10, 0), new(10, 10), new(0, 10), Rgba.White);
        Assert.Equal(new(0, 0, 10, 10), mesh.Bounds);
        int corner = mesh.Add(new(30, -5), Rgba.White);
        Assert.Equal(new(0, -5, 30, 15), mesh.Bounds);
        mesh[corner] = mesh[corner] with { Position = new(20, 5) };
        Assert.Equal(new(0, 0, 20, 10), mesh.Bounds);
        mesh.Clear();
        mesh.AddQuad(new(100, 100), new(110, 100), new(110, 110), new(100, 110), Rgba.White);
        Assert.Equal(new(100, 100, 10, 10), mesh.Bounds);
    }

    [Fact]
    public void AdjacentMeshPartsHaveNoVisibleSeam()
    {
        var mesh = new Mesh();
        for (int i = 0; i < 3; i++)
        {
            int low = mesh.Add(new(10 * i, 0), Rgba.White), high = mesh.Add(new(10 * i, 10), Rgba.White);
            if (i > 0) mesh.AddQuad(low - 2, low, high, high - 2);
        }
        // The mesh consists of 2 quads.
        // Only the 6 outer edges of both together are anti-aliased, with one more quad each, but not the common edge.
        Assert.Equal(4 * (2 + 6), Draw(mesh).Length);
        mesh.Clear();
        mesh.AddQuad(new(0, 0), new(10, 0), new(10, 10), new(0, 10), Rgba.White);
        Assert.Equal(4 * (1 + 4), Draw(mesh).Length);
    }

    [Fact]
    public void ColorOfALineAppliesToItsWholeLength()
    {
        Draw(new Line(new(0, 0), new(100, 0), new(200, 0)) { Width = 10, Sprite = "1", Color = new(1, 2, 3) });
        Assert.All(_application.GetDrawnVertices(), static corner => Assert.Equal(new(1, 2, 3), corner.Color));
    }
}
