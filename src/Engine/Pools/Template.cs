namespace Wadi.Engine;

/// <summary>What pooled objects are made from: a name, the layer they are authored on, and how one is built.</summary>
public sealed record Template(string Name, Layer Layer, Func<SceneObject> Make);

/// <summary>An application's templates by their paths, as in "Effects/Dust". A template is named like the last step.</summary>
public sealed class Templates
{
    private readonly Dictionary<string, Template> _byPath = new(StringComparer.Ordinal);

    public void Add(string path, Layer layer, Func<SceneObject> make) => _byPath[path] = new(NameOf(path), layer, make);
    public void Add(string path, Layer layer, Func<Component> make) => Add(path, layer, () => make().Object);

    public Template? Load(string path) => _byPath.GetValueOrDefault(path);

    public static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..];
}
