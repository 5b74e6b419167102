using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Server;

internal delegate Task<Answer> Command(Call call);

/// <summary>A player's command and all that it may need. What it changes in the account is saved when it succeeds.</summary>
internal sealed record Call(Account Me, NetObject Data, Transaction Work, long Now, Random Dice);

/// <summary>What comes of a command: its answer, or the <see cref="ServerError"/> for which it is refused. A refused one has changed nothing.</summary>
internal readonly record struct Answer(NetObject? Data, int Error = ServerError.SUCCESS)
{
    /// <summary>There is nothing more to say.</summary>
    public static Answer Done => new([]);

    public static implicit operator Answer(NetObject data) => new(data);
    public static implicit operator Answer(int error) => new(null, error);
}
