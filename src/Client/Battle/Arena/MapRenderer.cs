using Wadi.Client.Base;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>Shows the ground of an arena: one picture, made to fit the tiles. Its sheet is held only as long as it shows.</summary>
public sealed class MapRenderer : Component
{
    /// <summary>Below everything that stands or lies on it.</summary>
    public const int Depth = -100;

    private const int Standard = 1;

    private readonly ScenePicture _ground = new() { Name = "Ground", Depth = Depth };
    private Atlas? _sheet;

    public bool IsReady => _sheet is { IsReady: true };

    protected override void OnCreated() => Children.Add(_ground);

    /// <param name="mapLevel">The arena's number.</param>
    public void Init(int mapLevel)
    {
        Unload();
        string name = Utils.GetMapName(mapLevel);
        // An arena without a ground of its own is fought for in the market place.
        if (!Application.Assets.Has(PathOf(name) + ".atlas")) name = Utils.GetMapName(Standard);
        _sheet = Application.Atlases.Load(PathOf(name));
        _ground.Sprite = _sheet.Find(name);
    }

    public void Unload()
    {
        if (_sheet == null) return;
        _ground.Sprite = default;
        Application.Atlases.Unload(_sheet);
        _sheet = null;
    }

    protected override void OnDestroyed() => Unload();

    private static string PathOf(string name) => "pictures/arenas/" + name;
}
