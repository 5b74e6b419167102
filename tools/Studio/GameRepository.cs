namespace Wadi.Studio;

/// <summary>Finds the root folder of the game's repository, above the current directory or above the program.</summary>
internal static class GameRepository
{
    public static string RootFolder { get; } = FindRoot(Environment.CurrentDirectory) ?? FindRoot(AppContext.BaseDirectory)
        ?? throw new DirectoryNotFoundException("The program must be started inside the repository.");

    private static string? FindRoot(string? folder)
    {
        while (folder != null && !File.Exists(Path.Combine(folder, "Wadi.slnx"))) folder = Path.GetDirectoryName(folder);
        return folder;
    }
}
