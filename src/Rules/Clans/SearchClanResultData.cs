using Wadi.Engine;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Rules;

/// <summary>A clan in a list of many.</summary>
public sealed record SearchClanResultData(long clanId, string clanName, int clanIcon, int membersCount, int trophy)
{
    public int maximumMembers { get; } = GameConstants.MAXIMUM_CLAN_MEMBERS;

    public static SearchClanResultData Read(NetObject entry) =>
        new(entry[ID].Long, entry[NAME].Text, entry[SYMBOL].Int, entry[MEMBER_COUNT].Int, entry[DAGGER].Int);

    public NetObject Write() => new()
    {
        [ID] = clanId,
        [NAME] = clanName,
        [SYMBOL] = clanIcon,
        [MEMBER_COUNT] = membersCount,
        [DAGGER] = trophy,
    };
}
