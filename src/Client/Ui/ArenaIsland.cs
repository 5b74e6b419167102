using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>An arena as the island that stands for it, afloat. Each has a large sheet of its own, which is there only for as long as somebody shows it.</summary>
public sealed class ArenaIsland : Sprite
{
    private Atlas? _sheet;

    public ArenaIsland() => Parts.Add(new Floating());

    public void Show(Arena arena)
    {
        string picture = Utils.GetArenaThumbnailName(arena) ?? "";
        if (Source.Name == picture) return;
        Atlas? before = _sheet;
        _sheet = Application.Atlases.Load("pictures/islands/" + picture);
        if (before != null) Application.Atlases.Unload(before);
        Source = picture;
        Snap();
    }

    protected override void OnDestroyed()
    {
        if (_sheet != null) Application.Atlases.Unload(_sheet);
    }
}
