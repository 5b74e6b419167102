namespace Wadi.Studio;

/// <summary>A picture that can be made. Nothing is drawn before somebody wants it.</summary>
public sealed record Sketch(string Name, Func<Picture> Make)
{
    /// <summary>The same picture under further names. It lies on the sheet only once.</summary>
    public IEnumerable<Sketch> Also(params ReadOnlySpan<string> names) =>
        [this, .. names.ToArray().Select(name => new Sketch(name, () => Make() with { Name = name }))];
}

/// <summary>Pictures that share a sheet in the game.</summary>
public sealed record Group(string Name, float PixelsPerUnit, IReadOnlyList<Sketch> Sketches)
{
    public IReadOnlyList<Clip> Clips { get; init; } = [];

    /// <summary>Whether a palette of 256 colours does, which makes the file three times smaller.</summary>
    public bool FewColors { get; init; }

    /// <summary>With few colours: how different neighbours may be and still share one, which halves the file again.</summary>
    public float Alike { get; init; }

    /// <summary>Whether the pictures cover all that lies behind them: then they are kept like photographs.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>More pictures of the same list that are kept at another size, and so lie in a file of their own.</summary>
    public Group? Further { get; init; }
}
