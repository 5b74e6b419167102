namespace Wadi.Rules;

/// <summary>What a member of a clan may do there; the more, the higher.</summary>
public enum ClanRole { MEMBER = 1000, ELDER = 2000, COLEADER = 3000, LEADER = 4000 }

/// <summary>Who may join a clan.</summary>
public enum ClanPolicy { PUBLIC = 1, CLOSED = 2, INVITE_ONLY = 4 }

public enum TribeChestStatus { PREPARING, IN_PROGRESS, FINISHED, CLAIMED }

/// <summary>What is said in a clan's chat, under "ty".</summary>
public enum ClanMessageType
{
    NEW_CHAT_MESSAGE,
    PROMOTE_ANNOUNCEMENT,
    DEMOTE_ANNOUNCEMENT,
    MEMBER_KICKED,
    LEAVE_TRIBE,
    JOIN_TRIBE,
    JOIN_REQUEST_MESSAGE,
    REQUEST_CARD_MESSAGE,
    NEW_FRIENDLY_BATTLE,
    SHARED_REPLAY_MESSAGE,
    SOCIAL_SPENDING_MESSAGE,
}
