namespace Wadi.Game.Tests;

/// <summary>
/// Runs all <see cref="ScreenSequences"/> and compares what each tap changes with <see cref="RecordedScreens"/>. <see cref="ShotTests"/>
/// open each screen only once. These tests also notice mistakes in animations, and popups that still show their previous contents.
/// </summary>
public sealed class ScreenSequenceTests
{
    public static MatrixTheoryData<string, string> Sequences() => new(["English", "Arabic"], ScreenSequences.All.Keys);

    [Theory]
    [MemberData(nameof(Sequences))]
    public void EachTapChangesTheScreenAsRecorded(string language, string name)
    {
        (string firstScreen, Action<ScreenSequence> play) = ScreenSequences.All[name];
        var warnings = new List<string>();
        CommandLineOptions options =
            CommandLineOptions.Parse(["--shot", firstScreen, "out.png", "--language", language, "--size", "576x1024", "--density", "0.5"]);
        string record = "";
        Program.TakeScreenshot(options, application =>
        {
            var sequence = new ScreenSequence(application);
            try
            {
                play(sequence);
            }
            catch (MissedTapException missedTap)
            {
                // An earlier tap has often opened another screen than recorded. The first difference then shows which one.
                Assert.Fail($"""
                    {missedTap.Message}
                    If an intended change is the cause, change the steps of "{name}" in tests/Game/*Sequences.cs.
                    {RecordedScreens.DescribeDifferenceOfBeginning(language, $"sequence/{name}", sequence.Record)}
                    The screen shows:
                    {sequence.VisibleObjects}
                    """);
            }
            record = sequence.Record;
            return [];
        }, application =>
        {
            application.Logged += (level, line) => { if (level != LogLevel.Info) warnings.Add(line); };
            ScreenTables.Select(application, firstScreen);
        });

        Assert.Empty(warnings);
        RecordedScreens.Check(language, $"sequence/{name}", record);
    }
}
