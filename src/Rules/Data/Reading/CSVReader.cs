namespace Wadi.Rules;

/// <summary>
/// Cuts table texts into cells. Lines end with a line feed and cells with a tab; the first line names the columns, empty
/// lines count for nothing. There are no quotes and no escapes.
/// </summary>
public static class CSVReader
{
    /// <param name="fileName">The table's file, for messages and for the copy that comes with the game.</param>
    /// <param name="dataText">The text to read; without one, the copy that comes with the game.</param>
    public static DataGrid GetDataReference(string fileName, string? dataText) =>
        GenerateArray(dataText ?? DataFiles.Packaged.GetDataString(fileName), fileName);

    public static DataGrid GenerateArray(string csvText, string name = "table")
    {
        string[]? titles = null;
        var rows = new List<string[]>();
        var lines = new List<int>();
        int line = 0;
        foreach (Range range in csvText.AsSpan().Split('\n'))
        {
            line++;
            string text = csvText[range];
            if (text.Length == 0) continue;
            if (titles == null)
            {
                titles = text.Split('\t');
                continue;
            }
            rows.Add(text.Split('\t'));
            lines.Add(line);
        }
        return new(name, titles ?? [], [.. rows], [.. lines]);
    }
}
