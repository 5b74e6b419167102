using Wadi.Engine;

namespace Wadi.Client;

/// <summary>The tent cloth on which pages lie.</summary>
public sealed class PageGround : Component
{
    public PageGround() => Children.Add([
        new Box { Size = new(ScrollerManager.PageDistance, 1180), Shade = Palette.PageGround },
        new Sprite("Lattice") { Size = new(ScrollerManager.PageDistance, 1180), Style = SpriteStyle.Tiled, Alpha = 0.3f },
    ]);
}
