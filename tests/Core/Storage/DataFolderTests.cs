namespace Wadi.Core.Tests;

public class DataFolderTests
{
    [Theory]
    [InlineData("../outside")]
    [InlineData("a/../../outside")]
    // The name of this folder begins with the name of the allowed folder.
    [InlineData("../here too/file")]
    public void FileNameThatLeadsOutOfTheFolderIsRefused(string name) =>
        Assert.Throws<ArgumentException>(() => FolderPath.CombineSafely(Path.GetFullPath("here"), name));

    /// <summary>For a new user of the system, the folder for the data of programs does not exist yet.</summary>
    [Fact]
    public void DataFolderOfTheUserIsKnownBeforeItExists()
    {
        if (!OperatingSystem.IsLinux()) return;
        const string variable = "XDG_DATA_HOME";
        string? original = Environment.GetEnvironmentVariable(variable);
        string missing = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid()}");
        Environment.SetEnvironmentVariable(variable, missing);
        try
        {
            Assert.Equal(Path.Combine(missing, "wadi"), DataFolder.GetPathForUser("wadi"));
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, original);
        }
    }
}
