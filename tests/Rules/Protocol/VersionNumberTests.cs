namespace Wadi.Rules.Tests;

public sealed class VersionNumberTests
{
    [Theory]
    [InlineData("1.7", "1.7.0.0.0.(N/A).(N/A)", 1L << 47 | 7L << 40)]
    [InlineData("31.127.127.524287.127.7.15", "31.127.127.524287.127.7.15", Versioning.MAX_VERSION)]
    [InlineData("1.2.3.4.5.gdr2.retail", "1.2.3.4.5.GDR2.Retail", 1L << 47 | 2L << 40 | 3L << 33 | 4L << 14 | 5L << 7 | 3 << 4 | 10)]
    [InlineData("32.0.0.524288.0.12.x.more", "0.0.0.0.0.GDR3.(N/A)", 4 << 4)]
    public void VersionIsPackedIntoOneNumber(string text, string fullText, long packed)
    {
        Versioning version = text;
        Assert.Equal((fullText, packed), (version.VersionString, version.Version));
        Assert.Equal(version, new Versioning(packed));
        Assert.Equal(version, new Versioning { HexString = version.HexString });
    }

    [Fact]
    public void VersionsAreComparedAsNumbers()
    {
        Versioning old = "1.7", same = new(1, 7), next = "1.7.1";
        Assert.True(old == same && old <= same && old >= same && old != next && old <= next && !(old >= next));
        old.VersionString = "2";
        Assert.Equal(("2.7", "2.7.0"), (old.ShortString, old.StandardString));
        Assert.Equal(0, new Versioning(1L << 52).Version);
    }
}
