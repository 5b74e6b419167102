using Wadi.Client.Ui;
using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Social;

/// <summary>A battle of the replay channel.</summary>
public sealed class TVReplayData(NetObject battle) : EnhanceScrollData
{
    public long replayId { get; } = battle[ID].Long;

    /// <summary>The one who plays at the bottom, and the other.</summary>
    public Contestant left { get; } = Contestant.Read(battle[PLAYERS].Objects[0]);
    public Contestant right { get; } = Contestant.Read(battle[PLAYERS].Objects[1]);
    public int views { get; } = battle[VIEW_COUNT].Int;
    public long battleTime { get; } = battle[CREATED_AT].Long;
    public Arena arena { get; } = (Arena)battle[ARENA].Int;

    public override Enum type => EnhanceScrollType.TiviRow;
}

/// <summary>What stands above the battles of an arena.</summary>
public sealed class TiviHeaderScrollData(Arena channel) : EnhanceScrollData
{
    public Arena channel { get; } = channel;
    public override Enum type => EnhanceScrollType.TiviHeader;
}
