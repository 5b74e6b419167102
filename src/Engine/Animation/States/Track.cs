using System.Numerics;

namespace Wadi.Engine;

/// <summary>
/// One thing that a state moves, on the animated object (path "") or one below it ("Chest/Lid"). Places and angles are
/// counted from where the object rests and sizes multiply its own, so that one animation serves objects of every place
/// and size; they fall back when the state is left. Alpha, sprites and values of one's own are set outright
/// and stay.
/// </summary>
public sealed class Track
{
    internal delegate void Setter(in Target target, float time);

    private readonly Func<SceneObject, object?>? _findPart;

    private Track(string path, Setter set, Moved moves = Moved.None, Func<SceneObject, object?>? findPart = null) =>
        (Path, Set, Moves, _findPart) = (path, set, moves, findPart);

    public static Track X(string path, params ReadOnlySpan<(float, float)> points) => X(path, Curve.Smooth(points));

    /// <summary>To the right, and to the left in a mirrored layout.</summary>
    public static Track X(string path, Curve offset) => new(
        path, (in Target t, float time) => t.Object.LocalPosition = t.Object.LocalPosition with { X = t.Home.Position.X + (t.Object.IsMirrored ? -1 : 1) * offset.At(time) }, Moved.X);

    public static Track Y(string path, params ReadOnlySpan<(float, float)> points) => Y(path, Curve.Smooth(points));
    public static Track Y(string path, Curve offset) => new(
        path, (in Target t, float time) => t.Object.LocalPosition = t.Object.LocalPosition with { Y = t.Home.Position.Y + offset.At(time) }, Moved.Y);

    /// <summary>In degrees, to the left.</summary>
    public static Track Turn(string path, params ReadOnlySpan<(float, float)> points) => Turn(path, Curve.Smooth(points));
    public static Track Turn(string path, Curve degrees) => new(
        path, (in Target t, float time) => t.Object.LocalRotation = Quaternion.Concatenate(Angles.ToRotation(new(0, 0, degrees.At(time))), t.Home.Rotation), Moved.Turn);

    public static Track Scale(string path, params ReadOnlySpan<(float, float)> points) => Scale(path, Curve.Smooth(points));
    public static Track Scale(string path, Curve both) => Scale(path, both, both);
    public static Track Scale(string path, Curve x, Curve y) => new(
        path, (in Target t, float time) => t.Object.LocalScale = t.Home.Scale * new Vector3(x.At(time), y.At(time), 1), Moved.Scale);

    public static Track Alpha(string path, params ReadOnlySpan<(float, float)> points) => Alpha(path, Curve.Smooth(points));
    public static Track Alpha(string path, Curve alpha) => new(path, (in Target t, float time) => t.Object.Alpha = alpha.At(time), Moved.Alpha);

    /// <summary>Which sprite shows from when on.</summary>
    public static Track Sprite(string path, params (float Time, string Name)[] keys)
    {
        SpriteRef[] sprites = [.. keys.Select(key => (SpriteRef)key.Name)];
        return Part<IShowsSprite>(path, (part, time) =>
        {
            int at = keys.Length - 1;
            while (at > 0 && keys[at].Time > time) at--;
            if (part.Sprite.Name != keys[at].Name) part.Sprite = sprites[at];
        });
    }

    /// <summary>Switches the object on while the curve is above one half.</summary>
    public static Track Active(string path, params ReadOnlySpan<(float, float)> points)
    {
        Curve curve = Curve.Straight(points);
        return new(path, (in Target t, float time) => t.Object.Active = curve.At(time) > 0.5f, Moved.Active);
    }

    private static Track Part<T>(string path, Action<T, float> set) where T : class =>
        new(path, (in Target t, float time) => set((T)t.Part!, time), findPart: static o => o.Get<T>());

    internal string Path { get; }
    internal Setter Set { get; }

    /// <summary>What of the object it changes, as far as that must be put back.</summary>
    internal Moved Moves { get; }

    /// <summary>Whether the object has what this track moves.</summary>
    internal bool TryFindPart(SceneObject o, out object? part)
    {
        part = _findPart?.Invoke(o);
        return part != null || _findPart == null;
    }

    [Flags]
    internal enum Moved { None = 0, X = 1, Y = 2, Turn = 4, Scale = 8, Alpha = 16, Active = 32 }

    internal readonly record struct Target(SceneObject Object, object? Part, Placement Home);
}
