namespace Wadi.Core.Tests;

public class LocalNetworkTests
{
    [Theory]
    [InlineData("http://127.0.0.1:7000", true)]
    [InlineData("http://localhost:7000", true)]
    [InlineData("http://192.168.0.5:7000", true)]
    [InlineData("ws://172.31.0.5:7000", true)]
    [InlineData("http://172.32.0.5:7000", false)]
    [InlineData("http://172.15.0.5:7000", false)]
    [InlineData("http://10.200.0.5:7000", true)]
    [InlineData("http://11.0.0.5:7000", false)]
    [InlineData("http://192.169.0.5:7000", false)]
    [InlineData("http://169.254.7.5:7000", true)]
    [InlineData("http://[::1]:7000", true)]
    [InlineData("http://[fd00::5]:7000", true)]
    [InlineData("http://[fe99::5]:7000", true)]
    [InlineData("https://[2001:db8::5]", false)]
    [InlineData("http://teacher:7000", true)]
    [InlineData("http://teacher.local:7000", true)]
    [InlineData("http://teacher.lan:7000", true)]
    [InlineData("http://teacher.home.arpa:7000", true)]
    [InlineData("http://teacher.internal:7000", true)]
    [InlineData("https://play.example.org", false)]
    public void AddressesOfTheLocalNetworkAreRecognized(string address, bool isLocal) =>
        Assert.Equal(isLocal, LocalNetwork.Contains(new Uri(address)));
}
