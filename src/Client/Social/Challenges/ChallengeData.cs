using Wadi.Client.Ui;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Social;

/// <summary>A challenge to the clan, from its first word until the battle is over.</summary>
public sealed class ChatFriendlyBattleData(ClanMessage message) : ClanMessageData(message)
{
    public override Enum type => EnhanceScrollType.ChatFriendlyBattleRow;
}

/// <summary>A battle that is over: one among friends, or one that somebody shows to the clan.</summary>
public sealed class ChatShareReplayScrollData : ClanMessageData
{
    public ChatShareReplayScrollData(ClanMessage message) : base(message)
    {
        Contestant[] both = [.. message.Battle![PLAYERS].Objects.Select(Contestant.Read)];
        long first = isFriendlyBattle ? message.SenderId : Account.userId;
        (left, right) = both[1].Id == first ? (both[1], both[0]) : (both[0], both[1]);
    }

    public bool isFriendlyBattle => message.Type == ClanMessageType.NEW_FRIENDLY_BATTLE;

    /// <summary>The challenger or, in a shared battle, whoever is at the bottom of its replay; shown in red.</summary>
    public Contestant left { get; }
    public Contestant right { get; }

    public override Enum type => isFriendlyBattle ? EnhanceScrollType.ChatFriendlyBattleResultRow : EnhanceScrollType.ChatReplayRow;
}
