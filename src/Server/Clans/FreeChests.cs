using Wadi.Rules;

namespace Wadi.Server;

/// <summary>Whoever buys something for pearls gives the clan a chest, which each member can open once.</summary>
internal static class FreeChests
{
    /// <summary>How long it can be opened, in milliseconds.</summary>
    private const long Time = 12 * 3_600_000L;

    /// <summary>What the buyer gets for each who has opened it.</summary>
    private const int GoldForThanks = 10, ExpForThanks = 1;

    /// <summary>The player has bought something. Nothing happens without a clan, or while an earlier chest stands.</summary>
    public static async Task Share(Call call)
    {
        if (await Membership.Find(call.Work, call.Me.Id) is not { } member) return;
        await ClanMessages.Expire(call.Work, member.Clan, call.Now);
        List<long> standing = await call.Work.Rows(
            "SELECT id FROM clan_messages WHERE sender = @me AND is_open = 1 AND type = @type",
            static row => row.GetInt64(0), ("me", call.Me.Id), ("type", (int)ClanMessageType.SOCIAL_SPENDING_MESSAGE));
        if (standing.Count > 0) return;
        await ClanMessages.Add(call.Work, member.Clan, call.Now, new ClanMessage(ClanMessageType.SOCIAL_SPENDING_MESSAGE, call.Me.Id, call.Me.ShownName)
        {
            Chest = ChestType.Silver,
            ExpiresAt = call.Now + Time,
        });
    }

    /// <summary>Its time is over: the buyer hears who has liked it.</summary>
    public static async Task Thank(Transaction work, ClanMessage chest, long now)
    {
        if (chest.Claims.Length == 0) return;
        await Mails.Send(work, [chest.SenderId], new(InboxMessageTypeEnum.SOCIAL_SPENDING)
        {
            SenderId = chest.SenderId,
            SenderName = chest.SenderName,
            BonusGold = GoldForThanks * chest.Claims.Length,
            BonusExp = ExpForThanks * chest.Claims.Length,
            Thanks = chest.Claims,
        }, now);
    }
}
