using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Server;

/// <summary>A player's command and all that it may need. What it changes in the account is saved when it succeeds.</summary>
internal sealed record Call(Account Me, NetObject Data, Transaction Work, long Now, Random Dice);

/// <summary>What comes of a command: its answer, or the <see cref="ServerError"/> for which it is refused. A refused one has changed nothing.</summary>
internal readonly record struct Answer(NetObject? Data, int Error = ServerError.SUCCESS)
{
    public static readonly Answer Done = new([]);

    public static implicit operator Answer(NetObject data) => new(data);
    public static implicit operator Answer(int error) => new(null, error);
}

internal delegate Task<Answer> Command(Call call);

/// <summary>All commands by the name under which they travel.</summary>
internal sealed class CommandBook
{
    private readonly Dictionary<string, Command> _commands = [];

    public CommandBook()
    {
        AccountCommands.Register(this);
        CardCommands.Register(this);
        ShopCommands.Register(this);
        ChestCommands.Register(this);
        QuestCommands.Register(this);
        TrainingCommands.Register(this);
        RankingCommands.Register(this);
        BattleCommands.Register(this);
    }

    public Command? Find(string name) => _commands.GetValueOrDefault(name);

    public void Add(string name, Command command) => _commands.Add(name, command);
    public void Add(string name, Func<Call, Answer> command) => _commands.Add(name, call => Task.FromResult(command(call)));
}
