using Wadi.Client.Base;
using Wadi.Engine;

namespace Wadi.Game.Tests;

public sealed class HomeServerTests : IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("wadi").FullName);

    public void Dispose() => Directory.Delete(_folder.Path, recursive: true);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task ASavedGameThatCannotBeReadIsPutAsideAndANewOneBegins(bool isCutShort)
    {
        byte[] damaged = [.. Enumerable.Repeat((byte)'x', 5000)];
        if (isCutShort)
        {
            await Play(hasLostGame: false);
            damaged = _folder.Read("server.db")![..8192];
        }
        _folder.Write("server.db", damaged);
        await Play(hasLostGame: true);
        Assert.Equal(damaged, await File.ReadAllBytesAsync(Directory.GetFiles(_folder.Path, "server.db", SearchOption.AllDirectories).Single(static file => file.Contains("damaged"))));
        await Play(hasLostGame: false);
    }

    private async Task Play(bool hasLostGame)
    {
        var deployment = new Deployment();
        await using var server = new HomeServer(_folder, deployment);
        await deployment.Ready;
        Assert.Equal(hasLostGame, deployment.HasLostGame);
        using var http = new HttpClient();
        Assert.Equal("""{"errorCode":0}""", await http.GetStringAsync($"http://{deployment.STATUS_SERVER_IP_PROD}/status"));
    }
}
