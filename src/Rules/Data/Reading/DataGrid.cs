namespace Wadi.Rules;

/// <summary>The cells of a table text, without its head line.</summary>
public sealed class DataGrid
{
    private readonly string[] _titles;
    private readonly string[][] _rows;
    private readonly int[] _lines;

    internal DataGrid(string name, string[] titles, string[][] rows, int[] lines)
    {
        Name = name;
        (_titles, _rows, _lines) = (titles, rows, lines);
    }

    public string Name { get; }
    public int numRows => _rows.Length;

    /// <summary>How many columns the head line names.</summary>
    public int numColumns => _titles.Length;

    /// <summary>The cell as it stands, or null when its row or the head line ends before it.</summary>
    public string? this[int row, int column] =>
        column < _titles.Length && column < _rows[row].Length ? _rows[row][column] : null;

    public int CountCells(int row) => _rows[row].Length;

    /// <summary>The line of the file in which a row stands, counted from 1.</summary>
    public int GetLine(int row) => _lines[row];

    /// <summary>A column as a person would look for it: its number from 1 and its title.</summary>
    public string Describe(int column) =>
        column < _titles.Length ? $"column {column + 1} ({_titles[column].Trim()})" : $"column {column + 1}";
}
