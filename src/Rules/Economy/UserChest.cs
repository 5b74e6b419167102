using static Wadi.Rules.ServerProperty;

namespace Wadi.Rules;

/// <summary>A chest in one of the player's places for chests. Times are server time, in milliseconds.</summary>
public sealed class UserChest(int index, ChestType type, long startUnlockTime, Arena arena, int tutStatus)
{
    /// <summary>The start time of a chest that nobody has begun to open.</summary>
    public const long NotStarted = -1;

    public enum Status { CAN_UNLOCK, UNLOCKING, CAN_OPEN }

    /// <summary>The place that it stands in, from 0.</summary>
    public int index { get; } = index;
    public ChestType type { get; } = type;
    public long startUnlockTime { get; set; } = startUnlockTime;

    /// <summary>The arena whose treasures it holds.</summary>
    public Arena arena { get; } = arena;

    /// <summary>Which of the first chests it is, for those who learn the game.</summary>
    public int tutStatus { get; } = tutStatus;

    public static UserChest Read(int index, NetObject entry) =>
        new(index, (ChestType)entry[ID].Int, entry[UNLOCK_TIME].Long, (Arena)entry[ARENA].Int, entry[TUTORIAL_STATUS].Int);

    public NetObject Write() => new()
    {
        [ID] = (int)type,
        [UNLOCK_TIME] = startUnlockTime,
        [ARENA] = (int)arena,
        [TUTORIAL_STATUS] = tutStatus,
    };

    public Status GetChestStatus(long now)
    {
        if (startUnlockTime == NotStarted) return Status.CAN_UNLOCK;
        return GetSecondsLeft(now) > 0 ? Status.UNLOCKING : Status.CAN_OPEN;
    }

    /// <summary>How long it still takes to open, all of it if nobody has begun. What that costs in gems stands in <see cref="Economy.ConvertTimeToGem"/>.</summary>
    public long GetSecondsLeft(long now)
    {
        int whole = Economy.GetChestUnlockSeconds(type);
        return startUnlockTime == NotStarted ? whole : Math.Max(0, whole - (now - startUnlockTime) / 1000);
    }
}
