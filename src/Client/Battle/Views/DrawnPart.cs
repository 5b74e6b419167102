using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>One of the pictures that a view is put together from, with the clips that it plays.</summary>
public sealed class DrawnPart : Component
{
    /// <summary>What the names of its clips begin with.</summary>
    public string defaultClipName = "";

    /// <summary>Lies flat on the ground: it takes no tints and never hides anybody.</summary>
    public bool isShadow;

    /// <summary>Wears the colours of its side, and shows tints.</summary>
    public bool changeColor = true;

    public ScenePicture Picture { get; } = new();
    public ClipPlayer Player { get; } = new();

    protected override void OnCreated()
    {
        Parts.Add(Picture);
        Parts.Add(Player);
        if (isShadow) Picture.Depth = BaseFightPrefab.ShadowDepth;
    }
}
