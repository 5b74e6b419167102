namespace Wadi.Studio;

/// <summary>Behind the market stalls, where the paving is worn smooth and the canal is clear.</summary>
internal sealed class SoukArena : Arena
{
    public override string Ground => "Arena_lvl1";
    public override string Name => "Souk";

    protected override Fluid Wadi => new Water(0x3FDCD2, 0x0F9FB4);

    protected override void Build(Terrain land)
    {
        land.Dunes(Hue.Of(0xE7AC6A), Hue.Of(0xF2C482), Hue.Of(0xCB8B4E));
        land.Terrace(Hue.Of(0xF6D596), Hue.Of(0xFBE0AA), Hue.Of(0xF7DCA8), Hue.Of(0xD99F60));
        land.Roads(Hue.Of(0xF0CE96), Hue.Of(0xFDEDCB), Hue.Of(0xD6A468));
        land.Medallions(Hue.Of(0xFFF0CC));
        land.Plinths(Hue.Of(0xF7DDAE));
        land.Channel(Hue.Of(0xFFE7B6), Hue.Of(0xE0B878));
    }

    protected override IEnumerable<Prop> Scenery =>
    [
        .. Bridges.Both(Bridges.Planks()),
        new(Plants.Palm(0.5f), -286, -279, 33), new(Souk.Tent, -280, -197, 27, 20, Blue: true), new(Goods.Jar(), -244, -167, 18), new(Goods.Rocks(), -294, -129, 30),
        new(Plants.Palm(-0.7f, 2), -270, -57, 31), new(Plants.Reeds, -258, -25, 26), new(Plants.Reeds, -302, 33, 28), new(Plants.Palm(0.5f), -290, 137, 34),
        new(Souk.Stall, -282, 231, 33, 24), new(Goods.Jar(0x3C9CA8), -244, 261, 17), new(Plants.Palm(-0.7f, 2), -258, 361, 34), new(Goods.Rocks(), -296, 323, 26),
        new(Souk.Stall, 282, -215, 32, -24, Blue: true), new(Goods.Jar(0x3C9CA8), 246, -189, 17), new(Plants.Palm(-0.7f, 2), 298, -111, 34), new(Goods.Well, 280, -53, 24, -16, Blue: true),
        new(Plants.Reeds, 258, -23, 26), new(Plants.Reeds, 302, 31, 28), new(Goods.Rocks(), 268, 71, 24), new(Souk.Tent, 282, 277, 27, -18), new(Goods.Jar(), 246, 301, 18),
        new(Plants.Palm(0.5f), 292, 367, 34), new(Plants.Palm(0.5f), 180, -341, 27), new(Plants.Palm(-0.7f, 2), -162, -339, 26),
    ];
}
