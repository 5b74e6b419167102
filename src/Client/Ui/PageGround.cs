using Wadi.Client.Home;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>The tent cloth on which pages lie.</summary>
public sealed class PageGround : Component
{
    public PageGround() => Children.Add([
        new Box { Size = new(ScrollerManager.PageDistance, 1180), Shade = Palette.PageGround },
        new Sprite("Lattice") { Size = new(ScrollerManager.PageDistance, 1180), Style = SpriteStyle.Tiled, Alpha = 0.3f },
        Hem(Pivot.Left), Hem(Pivot.Right),
    ]);

    /// <summary>Where one page is sewn to the next, seen while they move. The broadest window is framed by it.</summary>
    private static Box Hem(Pivot side) => new()
    {
        Pivot = side, At = new((side.Offset().X - 0.5f) * ScrollerManager.PageDistance, 0), Size = new(8, 1180), IsAcross = true,
        Shade = new((0, Palette.WalnutDark), (0.5f, Palette.Brass), (1, Palette.WalnutDark)),
    };
}
