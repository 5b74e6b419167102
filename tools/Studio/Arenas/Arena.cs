using SkiaSharp;

namespace Wadi.Studio;

/// <summary>A place where battles are fought. All have the same tile map, and each looks after its own kind.</summary>
internal abstract class Arena
{
    /// <summary>Pixels for each interface unit.</summary>
    public const int Sharp = 2;

    private const int Samples = 2;

    /// <summary>Under which the battle asks for its ground.</summary>
    public abstract string Ground { get; }

    /// <summary>The place, as the home screen calls its pictures.</summary>
    public abstract string Name { get; }

    /// <summary>How high the land around lies. The field itself is at 0.</summary>
    protected virtual float Lowland => -9;

    protected abstract Fluid Wadi { get; }

    protected abstract IEnumerable<Prop> Scenery { get; }

    /// <summary>The land around, the field with its lanes, and the river's bed.</summary>
    protected abstract void Build(Terrain land);

    /// <summary>The place in small, for the home screen.</summary>
    public abstract void Model(Sculpture clay);

    public Picture Draw(int detail = Sharp)
    {
        using var land = new Terrain(Tiles.View, detail * Samples, Lowland);
        Build(land);
        Raster ground = land.Look(Samples, Wadi);
        (Raster Picture, SKRect Place)[][] things = [.. Scenery.OrderBy(prop => prop.Y).AsParallel().AsOrdered().Select(prop => prop.Take(detail))];
        Raster picture = Raster.Paint(Tiles.View, detail, pen =>
        {
            pen.Image(ground.ToImage(), Tiles.View);
            foreach ((Raster thing, SKRect place) in things.SelectMany(thing => thing)) pen.Image(thing.ToImage(), place);
        });
        // The middle of the field stands on the middle of the world.
        return new(Ground, picture) { Pivot = new(-Tiles.View.Left / Tiles.View.Width, Tiles.View.Bottom / Tiles.View.Height), RunsOn = true };
    }
}
