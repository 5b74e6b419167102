namespace Wadi.Engine.Tests;

public sealed class TextLayoutTests
{
    private static readonly Fonts Fonts = new(File.ReadAllText(Path.Combine(Assets.FindContent(), "fonts", "glyphs.txt")));

    [Fact]
    public void WrapsWithinItsWidth()
    {
        var layout = new TextLayout(Fonts) { Text = "one two three four" };
        float whole = layout.Size.X;
        Assert.Equal(1, layout.LineCount);
        layout.Width = whole;
        Assert.Equal(1, layout.LineCount);
        layout.Width = whole * 0.6f;
        Assert.Equal(2, layout.LineCount);
        Assert.InRange(layout.Size.X, 1, layout.Width);
    }
}
