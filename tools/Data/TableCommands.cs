using Wadi.Rules;

namespace Wadi.Data;

/// <summary>The game's tables in a folder, and the commands of this tool that work on them.</summary>
internal sealed class TableCommands
{
    private readonly string _folder;
    private readonly TableFiles _files;
    private readonly ErrorReport _report = new();
    private readonly GameData _data;
    private readonly List<StrengthRow> _strengthRows = [];

    /// <param name="folder">Path of the folder with the tables.</param>
    /// <param name="changes">Texts that replace the content of some files, by file name.</param>
    public TableCommands(string folder, Dictionary<string, string>? changes = null)
    {
        _folder = folder;
        _files = new(changes ?? [], folder);
        _data = new(_files, null, _report.Add);
        foreach (DataRow row in new TableReader(_files, _report.Add).ReadRows(LevelTableGenerator.StrengthTablePath, 15))
            if (StrengthRow.Read(row) is var kind && row.HasNoErrors) _strengthRows.Add(kind);
    }

    /// <summary>Runs all checks and returns the errors that were found.</summary>
    public IReadOnlyList<TableError> CheckAll()
    {
        // Some checks use code that reads the tables through GameData.Current.
        GameData.Current = _data;
        UnitChecks.Run(_data, _report);
        CardChecks.Run(_data, _strengthRows, _report);
        ProgressChecks.Run(_data, _report);
        OpponentChecks.Run(_data, _files, _report);
        TextChecks.Run(_data, _files, _folder, _report);
        ContentChecks.Run(_data, _files, _report);
        MapChecks.Run(_files, _report);
        foreach ((string name, string text) in LevelTableGenerator.Generate(_data, _strengthRows))
            if (_files.GetDataString(name) != text)
                _report.Add(name, "the levels don't match Strength.csv and TowerLevel.csv. Run: dotnet run --project tools/Data -- levels");
        // The balance checks require complete tables, so they run only if there are no other errors.
        if (_report.Errors.Count == 0) BalanceChecks.Run(_report);
        return _report.Errors;
    }

    /// <summary>Packs the tables into a file if they contain no errors. Returns the exit code of the program.</summary>
    public int CheckAndPack(string outputFile)
    {
        if (PrintErrors(CheckAll(), "packed")) return 1;
        Directory.CreateDirectory(Path.GetDirectoryName(outputFile)!);
        File.WriteAllBytes(outputFile, DataBundlePacker.PackFolder(_folder));
        Console.WriteLine($"All tables are valid. {Path.GetFullPath(outputFile)}: {new FileInfo(outputFile).Length / 1024} KB");
        return 0;
    }

    /// <summary>Generates the level tables and writes them into the folder of the tables. Returns the exit code of the program.</summary>
    public int WriteLevelTables()
    {
        Dictionary<string, string> levels = LevelTableGenerator.Generate(_data, _strengthRows);
        // A troop whose row in the strength table is invalid would be missing in the new level tables. Errors in the old level tables do
        // not matter, because these files are replaced.
        if (PrintErrors([.. _report.Errors.Where(fault => !levels.ContainsKey(fault.File))], "calculated")) return 1;
        foreach ((string name, string text) in levels) File.WriteAllText(Path.Combine(_folder, name), text);
        return 0;
    }

    /// <summary>Prints the calculated value of each card and the cards that beat it. Returns the exit code of the program.</summary>
    public int PrintCardValues()
    {
        if (PrintErrors(_report.Errors, "calculated")) return 1;
        BalanceChecks.PrintCardTable(Console.Out);
        return 0;
    }

    /// <summary>Simulates the given number of battles and prints how often each card wins. Returns the exit code of the program.</summary>
    public int PrintWinRates(int battleCount)
    {
        if (PrintErrors(_report.Errors, "played")) return 1;
        GameData.Current = _data;
        new BalanceSimulation(battleCount).PrintResults(Console.Out);
        return 0;
    }

    /// <summary>Prints the errors and a note that the command was not executed. Returns whether there are any errors.</summary>
    /// <param name="errors">Errors that prevent the command.</param>
    /// <param name="verbOfCommand">Past participle of the command for the note, for example "packed" in "Nothing was packed".</param>
    private static bool PrintErrors(IReadOnlyList<TableError> errors, string verbOfCommand)
    {
        foreach (TableError fault in errors) Console.WriteLine(fault);
        if (errors.Count > 0) Console.WriteLine($"Errors: {errors.Count}. Nothing was {verbOfCommand}.");
        return errors.Count > 0;
    }

    public BalanceChecks BalanceChecks => new(_data, _strengthRows);
}
