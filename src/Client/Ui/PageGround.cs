using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>The tent cloth on which pages lie.</summary>
public sealed class PageGround : Component
{
    private const float Height = 1180;
    private const int Behind = -10;

    /// <param name="beyond">How far it goes on at both sides. There it lies under the neighbours; where there are none, it is seen when the page is pulled aside.</param>
    public PageGround(float beyond = 0)
    {
        Vector2 size = new(InterfaceCamera.PageDistance + 2 * beyond, Height);
        int depth = beyond > 0 ? Behind : 0;
        Children.Add([
            new Box { Size = size, Shade = Palette.PageGround, Depth = depth },
            new Sprite("Lattice") { Size = size, Style = SpriteStyle.Tiled, Alpha = 0.3f, Depth = depth },
            Hem(Pivot.Left), Hem(Pivot.Right),
        ]);
    }

    /// <summary>Where one page is sewn to the next, seen while they move. The broadest window is framed by it.</summary>
    private static Box Hem(Pivot side) => new()
    {
        Pivot = side, At = new((side.Offset().X - 0.5f) * InterfaceCamera.PageDistance, 0), Size = new(8, Height), IsAcross = true,
        Shade = new((0, Palette.WalnutDark), (0.5f, Palette.Brass), (1, Palette.WalnutDark)),
    };
}
