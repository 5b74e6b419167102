using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Ui;

/// <summary>
/// Floating island that represents an arena.
/// Each arena has a large atlas of its own, which is loaded only while an island shows that arena.
/// </summary>
public sealed class ArenaIslandPicture : Sprite
{
    private Atlas? _atlas;

    public ArenaIslandPicture() => Parts.Add(new FloatingAnimation());

    public void Show(Arena arena)
    {
        string picture = Utils.GetArenaThumbnailName(arena) ?? "";
        if (DisplayedSprite.Name == picture) return;
        Atlas? previousAtlas = _atlas;
        _atlas = Application.Atlases.Load("pictures/islands/" + picture);
        if (previousAtlas != null) Application.Atlases.Unload(previousAtlas);
        DisplayedSprite = picture;
        ResizeToSprite();
    }

    protected override void OnDestroyed()
    {
        if (_atlas != null) Application.Atlases.Unload(_atlas);
    }
}
