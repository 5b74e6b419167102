using System.Numerics;

namespace Wadi.Engine;

/// <summary>How a picture fills a widget of another size.</summary>
public enum SpriteStyle
{
    /// <summary>Its margins keep their size and only its middle is stretched; a picture without margins is stretched as a whole.</summary>
    Sliced,
    Stretched,

    /// <summary>Repeated at its own size from the upper left corner.</summary>
    Tiled,
}

/// <summary>Where a picture begins that is shown in part.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Clockwise, Counterclockwise }

/// <summary>A picture of an atlas as a part of the interface: <c>new Sprite("Coin") { At = new(0, 40) }</c>.</summary>
public class Sprite : Widget, IShowsSprite
{
    private SpriteRef _source;

    public Sprite() { }

    /// <summary>As large as the picture; set its size to have it otherwise.</summary>
    public Sprite(SpriteRef source)
    {
        Source = source;
        Snap();
    }

    /// <summary>The picture, mostly by its name. The size stays as it is: see <see cref="Snap"/>.</summary>
    public SpriteRef Source
    {
        get => _source;
        set
        {
            if (value.Name == null || value.Name != _source.Name) _source = value;
        }
    }

    public SpriteStyle Style { get; set; }

    /// <summary>Left and right changed over.</summary>
    public bool Mirrored { get; set; }

    /// <summary>Shows to one side, as an arrow does, so that a mirrored layout turns it over. Other pictures stay as they are.</summary>
    public bool IsPointer { get; set; }

    /// <summary>How much of the picture shows, from 0 to 1, as of a bar or a clock.</summary>
    public float Filled { get; set; } = 1;
    public FillFrom FillFrom { get; set; }

    /// <summary>What it covers, with the shadow or the outline that a picture may have beyond its own frame.</summary>
    public override Rect Bounds
    {
        get
        {
            Rect area = Area;
            if (Picture is not { } picture) return area;
            Rect reach = SpritePainter.Reach(picture, area);
            return Mirrored ? reach with { X = area.X + area.EndX - reach.EndX } : reach;
        }
    }

    SpriteRef IShowsSprite.Sprite { get => _source; set => Source = value; }

    private AtlasSprite? Picture => (Object.Scene?.Application ?? Application.TryCurrent) is { } application ? _source.In(application.Atlases) : null;

    /// <summary>Takes the picture's own size.</summary>
    public void Snap()
    {
        if (Picture is { } picture) Size = picture.Size;
    }

    /// <summary>
    /// Takes the largest size within a box that keeps the picture's shape. Layouts write
    /// <c>new Sprite("Pot") { At = … }.FitInto(new(50))</c>.
    /// </summary>
    public Sprite FitInto(Vector2 box)
    {
        if (Picture is { } picture) Size = picture.Size * Math.Min(box.X / picture.Size.X, box.Y / picture.Size.Y);
        return this;
    }

    public override void Mirror()
    {
        base.Mirror();
        if (IsPointer) Mirrored = !Mirrored;
        if (!FillFrom.IsRound()) FillFrom = FillFrom.Turned();
    }

    protected internal override void Draw(DrawList list)
    {
        if (Picture is not { } picture) return;
        Rect area = Area;
        FillFrom from = FillFrom;
        if (Mirrored)
        {
            list.Transform = Matrix3x2.CreateScale(-1, 1, area.Middle) * list.Transform;
            from = from.Turned();
        }
        new SpritePainter(list, picture, area, Color).Draw(Style, from, Filled);
    }
}

public static class FillDirections
{
    /// <summary>Fills like the face of a clock; a mirrored layout leaves that as it is.</summary>
    public static bool IsRound(this FillFrom from) => from is FillFrom.Clockwise or FillFrom.Counterclockwise;

    /// <summary>The same with left and right changed over.</summary>
    public static FillFrom Turned(this FillFrom from) => from switch
    {
        FillFrom.Left => FillFrom.Right,
        FillFrom.Right => FillFrom.Left,
        FillFrom.Clockwise => FillFrom.Counterclockwise,
        FillFrom.Counterclockwise => FillFrom.Clockwise,
        _ => from,
    };
}
