using static Wadi.Rules.ServerProperty;

namespace Wadi.Rules;

/// <summary>Short data of a clan, for lists such as search results.</summary>
public sealed record ClanSummary(long Id, string Name, int Symbol, int MemberCount, int Trophies)
{
    public static ClanSummary FromNetObject(NetObject entry) =>
        new(entry[ID].Long, entry[NAME].Text, entry[SYMBOL].Int, entry[MEMBER_COUNT].Int, entry[DAGGER].Int);

    public NetObject ToNetObject() => new() { [ID] = Id, [NAME] = Name, [SYMBOL] = Symbol, [MEMBER_COUNT] = MemberCount, [DAGGER] = Trophies };
}
