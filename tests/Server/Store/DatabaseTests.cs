namespace Wadi.Server.Tests;

[Collection(nameof(Postgres))]
public sealed class DatabaseTests(Postgres postgres) : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("wadi").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    private string Address(bool isShared) => isShared ? postgres.CreateDatabase() : Path.Combine(_folder, "server.db");

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task ATransactionIsDoneWholeOrNotAtAll(bool isShared)
    {
        string address = Address(isShared);
        await using (Database database = await Database.Open(address))
        {
            List<string> told = [];
            database.Pushed += (to, message) => told.Add($"{string.Join(',', to)} {message}");
            await database.Do(work => work.Save(new Account { Id = 5, Name = "نور", Gold = 10 }));
            await Assert.ThrowsAsync<InvalidOperationException>(() => database.Do(async work => await Change(work, () => throw new InvalidOperationException())));
            await database.Do(async work => await Change(work, work.Refuse));
            await database.Do(async work => await Change(work, () => { }));
            Assert.True(SpinWait.SpinUntil(() => told.Count > 0, 10_000));
            Assert.Equal(["5,6 {\"eId\":1}"], told);
        }
        await using (Database database = await Database.Open(address))
        {
            Account? kept = await database.Do(static work => work.Load<Account>(5));
            Assert.Equal(("نور", 11), (kept!.Name, kept.Gold));
        }

        static async Task Change(Transaction work, Action end)
        {
            Account account = (await work.Load<Account>(5))!;
            account.Gold++;
            await work.Save(account);
            work.Push([5, 6], new() { ["eId"] = 1 });
            end();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task NothingIsLostWhenManyChangeTheSame(bool isShared)
    {
        string address = Address(isShared);
        await using Database one = await Database.Open(address);
        await using Database other = isShared ? await Database.Open(address) : one;
        await one.Do(work => work.Save(new Account { Id = 5 }));
        await Parallel.ForAsync(0, 100, async (i, _) => await (i % 2 == 0 ? one : other).Do(async work =>
        {
            Account account = (await work.Load<Account>(5))!;
            account.Gold++;
            await work.Save(account);
        }));
        Assert.Equal(100, (await other.Do(static work => work.Load<Account>(5)))!.Gold);
    }
}
