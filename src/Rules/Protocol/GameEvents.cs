namespace Wadi.Rules;

/// <summary>Events of the game to come, under "evts".</summary>
public enum FutureGameEvents { NONE, MAD_DEALS }

/// <summary>Events of the game that run now, under "events".</summary>
public enum GameEventTypeEnum { NONE = 0, MAD_DEALS = 1, LEGENDARY_BANNER = 3, EPIC_BANNER = 4 }

/// <summary>What lies in a player's inbox, under "ty".</summary>
public enum InboxMessageTypeEnum
{
    INBOX_MESSAGE,
    INVITATION_MESSAGE,
    KICKED_MESSAGE,
    REWARD_MAIL,
    TRIBE_MAIL,
    DONATE_MESSAGE,
    NEWS,
    JOIN_REQUEST_DECLINED,
    CHEST_GIFT,
    TRIBE_CHEST,
    SOCIAL_SPENDING,
}
