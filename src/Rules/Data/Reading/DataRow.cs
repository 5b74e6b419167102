using System.Globalization;
using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// One row of a table while it is read. What cannot be read is reported with its place and gives 0, so that all faults
/// of a row come to light at once.
/// </summary>
internal readonly struct DataRow(DataGrid grid, int row, RowFaults faults)
{
    /// <summary>What the scaled columns count: lengths in thousandths of a big tile, times in milliseconds.</summary>
    private const float ScaleRatio = 1000;

    /// <summary>Whether everything read so far was as it should be.</summary>
    public bool IsSound => !faults.HasAny;

    public (string File, int Line) Place => (grid.Name, grid.GetLine(row));

    public string Text(int column) => Has(column, out string text) ? text : "";

    public int Int(int column) => Has(column, out string text) ? ParseInt(column, text) : 0;

    /// <summary>A whole number of thousandths.</summary>
    public float Scaled(int column) => Int(column) / ScaleRatio;

    public float Float(int column) => Has(column, out string text) ? ParseFloat(column, text) : 0;

    /// <summary>"True" or "False"; a row may end before it.</summary>
    public bool Bool(int column)
    {
        if (grid[row, column] is not { } cell) return false;
        return bool.TryParse(cell, out bool value) ? value : Fail(column, $"'{cell.Trim()}' is neither True nor False", false);
    }

    /// <summary>A number, of which only 1 says yes.</summary>
    public bool Flag(int column) => Int(column) == 1;

    /// <summary>A value's name, letter case included, or its number.</summary>
    public T Name<T>(int column) where T : struct, Enum => Has(column, out string name) ? ParseName<T>(column, name) : default;

    public T? NameOrEmpty<T>(int column) where T : struct, Enum => Text(column) is { Length: > 0 } name ? ParseName<T>(column, name) : null;

    /// <summary>Names between commas.</summary>
    public T[] Names<T>(int column) where T : struct, Enum
    {
        DataRow self = this;
        return [.. Text(column).Split(',').Select(name => self.ParseName<T>(column, name.Trim()))];
    }

    /// <summary>Whole numbers between commas; an empty cell holds none.</summary>
    public int[] Ints(int column)
    {
        DataRow self = this;
        return [.. Text(column).Split(',', StringSplitOptions.RemoveEmptyEntries).Select(piece => self.ParseInt(column, piece))];
    }

    public float[] Floats(int column)
    {
        DataRow self = this;
        return [.. Text(column).Split(',').Select(piece => self.ParseFloat(column, piece))];
    }

    /// <summary>"0" for the one point (0, 0), or "x,y|x,y|x,y".</summary>
    public Vector2[] Offsets(int column)
    {
        string text = Text(column);
        if (text == "0") return [Vector2.Zero];
        string[] points = text.Split('|');
        var offsets = new Vector2[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            string[] numbers = points[i].Split(',');
            offsets[i] = numbers.Length == 2
                ? new(ParseFloat(column, numbers[0]), ParseFloat(column, numbers[1]))
                : Fail(column, $"'{points[i]}' is no pair of numbers", Vector2.Zero);
        }
        return offsets;
    }

    public bool IsEmpty(int column) => string.IsNullOrWhiteSpace(grid[row, column]);

    public void Report(string text) => faults.Add(new(Place.File, Place.Line, text));

    private bool Has(int column, out string text)
    {
        text = grid[row, column]?.Trim() ?? "";
        return grid[row, column] != null || Fail(column, "there is no such cell", false);
    }

    private int ParseInt(int column, string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value)
            ? value
            : Fail(column, $"'{text}' is no whole number", 0);

    private float ParseFloat(int column, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) && float.IsFinite(value)
            ? value
            : Fail(column, $"'{text}' is no number", 0f);

    private T ParseName<T>(int column, string name) where T : struct, Enum =>
        // A comma would be taken for several values added up.
        !name.Contains(',') && Enum.TryParse(name, out T value) && Enum.IsDefined(value)
            ? value
            : Fail<T>(column, $"'{name}' is no {typeof(T).Name}", default);

    private T Fail<T>(int column, string text, T value)
    {
        Report($"{grid.Describe(column)}: {text}");
        return value;
    }
}
