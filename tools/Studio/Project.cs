namespace Wadi.Studio;

/// <summary>Where the game's own folder is, from wherever in it the studio was started.</summary>
internal static class Project
{
    public static string Root { get; } = Find(Environment.CurrentDirectory) ?? Find(AppContext.BaseDirectory)
        ?? throw new DirectoryNotFoundException("start the studio inside the game's folder");

    private static string? Find(string? folder)
    {
        while (folder != null && !File.Exists(Path.Combine(folder, "Wadi.slnx"))) folder = Path.GetDirectoryName(folder);
        return folder;
    }
}
