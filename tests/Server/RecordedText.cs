namespace Wadi.Server.Tests;

/// <summary>Compares a text that a test has recorded with a file of the test project.</summary>
public static class RecordedText
{
    /// <summary>Fails if the text differs from the file, and then writes the new text to the test's output folder.</summary>
    /// <param name="folder">Folder of the file in the test project.</param>
    /// <param name="fileName">Name of the file, which is also the name of the embedded resource.</param>
    public static async Task CheckEqual(string folder, string fileName, string actual)
    {
        using var file = new StreamReader(typeof(RecordedText).Assembly.GetManifestResourceStream(fileName)!);
        string expected = (await file.ReadToEndAsync()).ReplaceLineEndings("\n");
        if (actual == expected) return;
        string path = Path.Combine(AppContext.BaseDirectory, fileName);
        await File.WriteAllTextAsync(path, actual);
        string[] lines = actual.Split('\n'), expectedLines = expected.Split('\n');
        int line = lines.Zip(expectedLines).TakeWhile(static pair => pair.First == pair.Second).Count();
        Assert.Fail($"""
            Line {line + 1} differs from {folder}/{fileName}. If the new text is intended, copy {path} there.
            Expected: {expectedLines.ElementAtOrDefault(line)}
            Actual:   {lines.ElementAtOrDefault(line)}
            """);
    }
}
