using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Account;

/// <summary>The words for what a clan and its members are.</summary>
public static class ClanTexts
{
    public static string ToLocalizeString(this ClanRole clanRole) => Application.Current.Texts.Get(clanRole switch
    {
        ClanRole.ELDER => "ClanRole_Elder",
        ClanRole.COLEADER => "ClanRole_CoLeader",
        ClanRole.LEADER => "ClanRole_Leader",
        _ => "ClanRole_Member",
    });

    public static string ToLocalizeString(this ClanPolicy clanType) => clanType switch
    {
        ClanPolicy.PUBLIC => Application.Current.Texts.Get("ClanType_Public"),
        ClanPolicy.CLOSED => Application.Current.Texts.Get("ClanType_Closed"),
        ClanPolicy.INVITE_ONLY => Application.Current.Texts.Get("ClanType_InviteOnly"),
        _ => "UNKNOWN",
    };
}
