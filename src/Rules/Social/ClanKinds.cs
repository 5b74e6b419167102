namespace Wadi.Rules;

/// <summary>What a member of a clan may do there; the more, the higher.</summary>
public enum ClanRole { MEMBER = 1000, ELDER = 2000, COLEADER = 3000, LEADER = 4000 }

/// <summary>What one member can do to another.</summary>
public enum ClanRoleAction { VISIT, PROMOTE_LEADER, PROMOTE_COLEADER, PROMOTE_ELDER, DEMOTE_MEMBER, DEMOTE_ELDER, KICKOUT }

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

/// <summary>How it stands with a message or a mail, under "s".</summary>
public enum MessageStatus { UNREAD, READ, ACCEPT, DECLINE, WAIT_TO_START, IN_BATTLE, BATTLE_COMPLETED, EXPIRED, DISCARDED }

/// <summary>How somebody thanks for a shared chest, under "emt".</summary>
public enum Emo { Crazy, Cool, NoEmo, Happy }
