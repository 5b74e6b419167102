namespace Wadi.Game.Tests;

public sealed class OptionsTests
{
    [Fact]
    public void ALanguageIsKnownInAnyLetterCaseAndNoOtherIsTaken()
    {
        Assert.Equal("Arabic", Options.Read(["--language", "arabic"]).Language);
        Assert.Throws<FormatException>(static () => Options.Read(["--language", "Arabian"]));
    }
}
