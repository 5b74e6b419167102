using static Wadi.Rules.ServerProperty;

namespace Wadi.Rules;

/// <summary>A season's chest, which the whole clan fills with crowns.</summary>
public sealed record ClanChestInfo
{
    public int tribeChest_ID { get; init; }
    public TribeChestStatus tribeChest_Status { get; set; }
    public long tribeChest_StartAt { get; init; }
    public long tribeChest_EndAt { get; init; }
    public int tribeChest_CumulativeCrown { get; init; }

    /// <summary>0 before the first is reached.</summary>
    public int tribeChest_Level { get; init; }

    /// <summary>The mail with which it can be opened.</summary>
    public long tribeChest_MessageID { get; init; }

    public static ClanChestInfo Read(NetObject entry) => new()
    {
        tribeChest_ID = entry[ID].Int,
        tribeChest_Status = (TribeChestStatus)entry[STATUS].Int,
        // This "end" is the end of the preparation: crowns count from then on.
        tribeChest_StartAt = entry[END_AT].Long,
        tribeChest_EndAt = entry[END_BATTLE_TIME].Long,
        tribeChest_CumulativeCrown = entry[CUMULATIVE_CROWN].Int,
        tribeChest_Level = entry[LEVEL].Int,
        tribeChest_MessageID = entry[MESSAGE_ID].Long,
    };

    public NetObject Write() => new()
    {
        [ID] = tribeChest_ID,
        [STATUS] = (int)tribeChest_Status,
        [END_AT] = tribeChest_StartAt,
        [END_BATTLE_TIME] = tribeChest_EndAt,
        [CUMULATIVE_CROWN] = tribeChest_CumulativeCrown,
        [LEVEL] = tribeChest_Level,
        [MESSAGE_ID] = tribeChest_MessageID,
    };
}
