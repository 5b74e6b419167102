namespace Wadi.Engine;

/// <summary>
/// A sprite at hand, or one asked for by name. The name is looked up again whenever sheets came, went or changed
/// places, so whoever shows it keeps this for good. Both convert to it: <c>Sprite = "Coin"</c>.
/// </summary>
public struct SpriteRef
{
    private AtlasSprite? _sprite;
    private int _version;

    private SpriteRef(string? name, AtlasSprite? sprite) => (Name, _sprite) = (name, sprite);

    /// <summary>Null when the sprite itself was given.</summary>
    public string? Name { get; }

    public readonly bool IsNone => string.IsNullOrEmpty(Name) && _sprite == null;

    public AtlasSprite? In(Atlases atlases)
    {
        if (Name == null || _version == atlases.Version) return _sprite;
        _version = atlases.Version;
        return _sprite = Name == "" ? null : atlases.Want(Name);
    }

    public static implicit operator SpriteRef(string? name) => new(name, null);
    public static implicit operator SpriteRef(AtlasSprite? sprite) => new(null, sprite);
}

/// <summary>Something that shows one sprite at a time, so that a clip or an animation can change it.</summary>
public interface IShowsSprite
{
    SpriteRef Sprite { get; set; }

    /// <summary>Left and right changed over.</summary>
    bool Mirrored { get; set; }
}
