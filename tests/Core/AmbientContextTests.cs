namespace Wadi.Core.Tests;

public class AmbientContextTests
{
    [Fact]
    public void EachThreadHasItsOwnSingleObjectOfAType()
    {
        List<string> first = AmbientContext.Current.Get<List<string>>(), ofOtherThread = first;
        Assert.Same(first, AmbientContext.Current.Get<List<string>>());
        var thread = new Thread(() => ofOtherThread = AmbientContext.Current.Get<List<string>>());
        thread.Start();
        thread.Join();
        Assert.NotSame(first, ofOtherThread);
    }
}
