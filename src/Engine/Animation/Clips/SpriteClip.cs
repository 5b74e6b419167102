namespace Wadi.Engine;

/// <summary>What a clip does at its last frame: stay there, begin anew, or go back the way it came.</summary>
public enum ClipWrap { Once, Loop, PingPong }

/// <summary>Sprites shown one after another.</summary>
/// <param name="Rate">Frames per second.</param>
public sealed record SpriteClip(string Name, float Rate, ClipWrap Wrap, IReadOnlyList<AtlasSprite> Frames, IReadOnlyList<SpriteClip.Mark> Marks)
{
    /// <summary>An event of that name whenever that frame is reached.</summary>
    public readonly record struct Mark(int Frame, string Name);

    public float Duration => Frames.Count / Rate;
}

/// <summary>Clips by name: those of a sheet, or a collection of one's own.</summary>
public sealed class ClipLibrary
{
    private readonly Dictionary<string, SpriteClip> _byName = new(StringComparer.Ordinal);

    public void Add(SpriteClip clip) => _byName[clip.Name] = clip;
    public SpriteClip? Find(string name) => _byName.GetValueOrDefault(name);

    /// <summary>For names put together in a buffer, so that looking one up costs no garbage.</summary>
    public SpriteClip? Find(ReadOnlySpan<char> name) => _byName.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out SpriteClip? clip) ? clip : null;
}
