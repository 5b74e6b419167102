using SkiaSharp;

namespace Wadi.Studio.Tests;

public sealed class TerrainTests
{
    private static readonly SKRect Area = new(0, 0, 40, 40), Behind = new(0, 0, 40, 20), Before = new(0, 20, 40, 40);

    /// <summary>Or troops would walk beside their roads.</summary>
    [Fact]
    public void LevelGroundStaysWhereItWasPaintedAndAHillHidesWhatLiesBehind()
    {
        using var land = new Terrain(Area, 4, lowland: 0);
        land.Paint.Fill(Behind, SKColors.Red).Fill(Before, SKColors.Blue);
        Raster flat = Look(land);
        Assert.True(IsRed(flat, 20, 19) && !IsRed(flat, 20, 20));

        // Ten units high and seen at a slant: its top moves up the screen by about seven.
        land.Raise(Outline.Plain(Outline.Box(10, 21, 20, 10)), 10, 0);
        Raster hilly = Look(land);
        Assert.True(!IsRed(hilly, 20, 15) && IsRed(hilly, 20, 12));
        Assert.True(IsRed(hilly, 4, 19), "beside it nothing changes");
    }

    [Fact]
    public void WhateverLiesBelowTheLevelIsUnderWater()
    {
        using var land = new Terrain(Area, 4, lowland: 0);
        land.Paint.Fill(Area, SKColors.Red);
        land.Level(Outline.Plain(Outline.Box(0, 20, 40, 10)), -40, 0);
        Raster flooded = Look(land);
        Assert.True(IsRed(flooded, 20, 10) && IsRed(flooded, 20, 36));
        // The level is 12 down, so the far bank shows above the water, and the near one hides some of it.
        Assert.False(IsRed(flooded, 20, 29));
    }

    private static Raster Look(Terrain land) => land.Look(4, new Water(0x40E0D0, 0x1090B0));

    private static bool IsRed(Raster picture, int x, int y) => (byte)picture.Colors[y * picture.Width + x] > (byte)(picture.Colors[y * picture.Width + x] >> 16);
}
