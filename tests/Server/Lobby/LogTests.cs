using Wadi.Rules;

namespace Wadi.Server.Tests;

public class LogTests
{
    [Fact]
    public async Task AFailedCommandIsLoggedWithoutWhatWakesTheDevice()
    {
        Database closed = await Database.Open(":memory:");
        await closed.DisposeAsync();
        TextWriter console = Console.Error;
        using var log = new StringWriter();
        Console.SetError(log);
        try
        {
            await new CommandBook(closed, new()).Run(new(1, "", ""), ServerCommand.UPDATE_DEVICE_INFOR, new() { [ServerProperty.PUSH_DEVICE_ID] = "the token" });
        }
        finally
        {
            Console.SetError(console);
        }
        Assert.Contains(ServerCommand.UPDATE_DEVICE_INFOR, log.ToString());
        Assert.DoesNotContain("the token", log.ToString());
    }
}
