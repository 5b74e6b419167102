using Wadi.Engine;
using Wadi.Rules;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Client.Account;

/// <summary>What a clan says about itself, with its members and what they have said, as the server sends them.</summary>
public sealed class ClanInfo
{
    /// <summary>A clan as it is to become.</summary>
    public ClanInfo(long clanId, string clanName, int clanSymbol, string clanDescription, int requiredTrophy, ClanPolicy clanType, string location) =>
        (this.clanId, this.clanName, this.clanSymbol, this.clanDescription, this.requiredTrophy, this.clanType, this.location) =
        (clanId, clanName, clanSymbol, clanDescription, requiredTrophy, clanType, location);

    /// <param name="player">Who reads it: whether that member has helped with the clan's chest is of interest.</param>
    public ClanInfo(NetObject tribeInfoObj, long player) : this(
        tribeInfoObj[ID].Long, tribeInfoObj[NAME].Text, tribeInfoObj[SYMBOL].Int, tribeInfoObj[DESCRIPTION].Text,
        tribeInfoObj[REQUIRED_DAGGER].Int, (ClanPolicy)tribeInfoObj[TYPE].Int, tribeInfoObj[LOCATION].Text)
    {
        totalTrophy = tribeInfoObj[DAGGER].Int;
        weeklyDonation = tribeInfoObj[WEEKLY_DONATED_COUNT].Int;
        clanTags = tribeInfoObj[TAGS].Texts.FirstOrDefault() ?? "";
        membersList.AddRange(tribeInfoObj[MEMBERS].Objects);
        messageList.AddRange(tribeInfoObj[MESSAGES].Objects);
        playerIsContributed = membersList.Exists(member => member[ID].Long == player && member[IS_CONTRIBUTED].Bool);
    }

    public long clanId { get; }
    public string clanName { get; }
    public int clanSymbol { get; private set; }
    public string clanDescription { get; private set; }

    /// <summary>Trophies that it takes to join.</summary>
    public int requiredTrophy { get; private set; }
    public ClanPolicy clanType { get; private set; }
    public string location { get; private set; }
    public int totalTrophy { get; }
    public string clanTags { get; } = "";
    public int weeklyDonation { get; }
    public bool playerIsContributed { get; }
    public List<NetObject> membersList { get; } = [];
    public List<NetObject> messageList { get; } = [];

    public void AddNewMessageToList(NetObject newMessage)
    {
        if (!messageList.Contains(newMessage)) messageList.Add(newMessage);
    }

    public void RemoveMember(long memberId)
    {
        int index = membersList.FindIndex(member => member[ID].Long == memberId);
        if (index >= 0) membersList.RemoveAt(index);
    }

    /// <summary>Takes over all that a leader can change.</summary>
    public void Edit(ClanInfo wanted) => (clanSymbol, clanDescription, clanType, requiredTrophy, location) =
        (wanted.clanSymbol, wanted.clanDescription, wanted.clanType, wanted.requiredTrophy, wanted.location);
}

/// <summary>A season's chest, which the whole clan fills with crowns.</summary>
public sealed class ClanChestInfo(NetObject tribeChestInfoObj)
{
    public int tribeChest_ID { get; } = tribeChestInfoObj[ID].Int;
    public TribeChestStatus tribeChest_Status { get; set; } = (TribeChestStatus)tribeChestInfoObj[STATUS].Int;

    // The server's "end" is the end of the preparation: crowns count from then on.
    public long tribeChest_StartAt { get; } = tribeChestInfoObj[END_AT].Long;
    public long tribeChest_EndAt { get; } = tribeChestInfoObj[END_BATTLE_TIME].Long;
    public int tribeChest_CumulativeCrown { get; } = tribeChestInfoObj[CUMULATIVE_CROWN].Int;
    public int tribeChest_Level { get; } = tribeChestInfoObj[LEVEL].Int;
    public long tribeChest_MessageID { get; } = tribeChestInfoObj[MESSAGE_ID].Long;
}
