using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Account;

// The player's clan, and when its members may do again what they can do only now and then.
public sealed partial class AccountManager
{
    public ClanInfo? clanInfo { get; private set; }
    public ClanRole clanRole { get; set; } = ClanRole.MEMBER;
    public ClanChestInfo? clanChestInfo { get; private set; }
    public ClanChestInfo? clanChestInfoLastSeason { get; private set; }

    /// <summary>Changes to the clan that the server has not confirmed yet.</summary>
    public ClanInfo? tempNewClanInfo { get; set; }

    /// <summary>Said in the clan before the account was there.</summary>
    public List<ClanMessage> newTribeMessageList { get; private set; } = [];
    public long lastReadTribeMessageTime { get; set; }

    public long expiredRequestCard { get; set; }
    public long expiredDonateCard { get; set; }
    public long expiredSendMail { get; set; }
    public long expiredShareReplay { get; set; }

    public int dailyDonatedValue { get; set; }
    public long dailyDonationResetTime { get; private set; }

    /// <summary>The card that others gave while the player was away, and who did; null when none.</summary>
    public CardType? offlineReceivedCardType { get; set; }
    public NetObject[]? offlineReceivedCardsList { get; set; }

    /// <summary>The day on which epic cards can be asked for, once.</summary>
    public bool isInEpicSunday { get; private set; }
    public bool alreadyRequestEpicCard { get; private set; }
    public long timeCountDownEpicDay { get; private set; }

    public bool IsInClan() => clanInfo != null;

    /// <summary>Whether the player has won the season's chest a crown.</summary>
    public bool playerIsContributed => clanInfo?.FindMember(userId) is { HasContributed: true };
    public bool HaveClanChest() => clanChestInfo != null;
    public void MarkRequestedEpicCard() => alreadyRequestEpicCard = true;

    /// <param name="isInit">Whether what was said meanwhile is to be added.</param>
    public void SetPlayerClanInfo(NetObject? tribeData, bool isInit)
    {
        clanRole = ClanRole.MEMBER;
        clanInfo = tribeData == null ? null : ClanInfo.Read(tribeData);
        if (clanInfo != null)
        {
            if (isInit) newTribeMessageList.ForEach(clanInfo.AddNewMessageToList);
            SendGameAnalyticEvent("A_Tribe_Joined");
        }
        if (clanInfo == null || isInit) newTribeMessageList = [];
        Tell(AccountPart.Clan);
    }

    /// <summary>Keeps what is said in the clan, also before the account says which clan that is.</summary>
    public void AddTribeMessage(ClanMessage message)
    {
        if (clanInfo == null) newTribeMessageList.Add(message);
        else clanInfo.AddNewMessageToList(message);
        Tell(AccountPart.Clan);
    }

    /// <summary>What others have said since the player last looked.</summary>
    public int GetNewTribeMesageNum() => clanInfo?.messageList.Count(
        message => message.CreatedAt > lastReadTribeMessageTime && !IsThisPlayer(message.SenderId)) ?? 0;

    public void MarkTribeMessagesAsRead() => lastReadTribeMessageTime = Now;

    public void SetPlayerClanChestInfo(NetObject? tribeChestData)
    {
        clanChestInfo = tribeChestData == null ? null : ClanChestInfo.Read(tribeChestData);
        Tell(AccountPart.ClanChest);
    }

    public void SetPlayerClanChestLastSeasonInfo(NetObject? tribeChestDataLastSeason)
    {
        clanChestInfoLastSeason = tribeChestDataLastSeason == null ? null : ClanChestInfo.Read(tribeChestDataLastSeason);
        Tell(AccountPart.ClanChest);
    }

    /// <summary>The server has confirmed the changes.</summary>
    public void UpdatePlayerClanInfo()
    {
        if (tempNewClanInfo == null) return;
        clanInfo = clanInfo?.Edit(tempNewClanInfo);
        tempNewClanInfo = null;
        Tell(AccountPart.Clan);
    }
}
