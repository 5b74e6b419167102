using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>Covers the field until everything on it can be seen at once.</summary>
/// <param name="isReady">Whether it can.</param>
internal sealed class FieldVeil(Func<bool> isReady) : Component
{
    private const float Opening = 0.25f;

    /// <summary>Over levels and health.</summary>
    private const int Depth = BaseFightPrefab.BarDepth + 10;

    private readonly Mesh _dusk = new() { Depth = Depth };

    /// <summary>Once it opens, nobody who comes later shuts it again.</summary>
    private bool _isOpening;

    /// <summary>Nothing of the field has been drawn yet.</summary>
    private bool _isNew;

    public void Close()
    {
        Object.Alpha = 1;
        _isOpening = false;
        _isNew = true;
    }

    protected override void OnCreated()
    {
        // Wider than any window shows.
        const float half = 600;
        _dusk.AddQuad(new(-half, -half), new(half, -half), new(half, half), new(-half, half), Rgba.Hex(0x3A1530));
        Children.Add(_dusk);
        Object.Alpha = 0;
    }

    protected override void OnLateUpdated()
    {
        if (Object.Alpha <= 0) return;
        _isOpening |= isReady();
        // Where all has been fetched on the way there is nothing to hide.
        if (_isOpening) Object.Alpha -= _isNew ? 1 : Clock.UnscaledDelta / Opening;
        _isNew = false;
    }
}
