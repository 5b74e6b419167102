using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Shows the pictures of its sprite's atlas in turn, forwards and back.</summary>
public sealed class WidgetSpriteAnimationPingPong : Component
{
    public int mFPS = 30;

    /// <summary>How the names of the frames begin; empty for all pictures of the atlas.</summary>
    public string prefix = "";

    /// <summary>Gives the sprite the size of each frame.</summary>
    public bool snap;

    /// <summary>The sprite on the same object unless given.</summary>
    public Sprite? mSprite;

    private readonly List<string> _names = [];
    private float _delta;
    private int _index, _count;

    public bool isPlaying { get; private set; } = true;

    public void Play() => isPlaying = true;
    public void Pause() => isPlaying = false;

    /// <summary>Shows the first frame and plays. Where the next one lies in the round stays as it was.</summary>
    public void ResetToBeginning()
    {
        isPlaying = true;
        _index = 0;
        if (mSprite != null && _names.Count > 0) ShowFrame(mSprite);
    }

    public void RebuildSpriteList()
    {
        mSprite ??= Get<Sprite>();
        _names.Clear();
        if (mSprite?.Source.Name is not { } shown || Application.Atlases.AtlasWith(shown) is not { } atlas) return;
        foreach (AtlasSprite frame in atlas.FindAll(prefix)) _names.Add(frame.Name);
        _names.Sort(StringComparer.Ordinal);
    }

    protected override void OnStarted() => RebuildSpriteList();

    protected override void OnUpdated()
    {
        if (!isPlaying || _names.Count < 2 || mFPS <= 0 || mSprite == null) return;
        _delta += Clock.Delta;
        float rate = 1f / mFPS;
        if (_delta <= rate) return;
        _delta -= rate;
        _count++;
        int last = _names.Count - 1;
        _index = last - Math.Abs(_count % (2 * last) - last);
        if (_count >= 2 * last) _count = 0;
        ShowFrame(mSprite);
    }

    private void ShowFrame(Sprite sprite)
    {
        sprite.Source = _names[_index];
        if (snap) sprite.Snap();
    }
}
