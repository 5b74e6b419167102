namespace Wadi.Core.Tests;

public class AmbientContextTests
{
    [Fact]
    public void EachThreadHasItsOwnSingleObjectOfAType()
    {
        List<string> own = AmbientContext.Current.Get<List<string>>(), other = own;
        Assert.Same(own, AmbientContext.Current.Get<List<string>>());
        var thread = new Thread(() => other = AmbientContext.Current.Get<List<string>>());
        thread.Start();
        thread.Join();
        Assert.NotSame(own, other);
    }
}
