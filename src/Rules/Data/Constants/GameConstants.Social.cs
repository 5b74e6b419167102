namespace Wadi.Rules;

// Clans, chat, donations, friends and replays.
public static partial class GameConstants
{
    /// <summary>The arenas that the replay channel shows.</summary>
    public const int LOWEST_ARENA = 1;
    public const int HIGHEST_ARENA = 9;

    // Clans.
    public static int UNLOCK_CLAN_LEVEL => Get(3);
    public static int CREATE_CLAN_COST => Get(1000);
    public static int MIN_CLAN_NAME_LENGTH => Get(2);
    public static int MAXIMUM_CLAN_MEMBERS => Get(50);

    /// <summary>The most trophies that a clan can ask of those who join, and the most that a search can name.</summary>
    public static int MAXIMUM_REQUIRED_TROHIES => Get(3000);
    public static int SEARCH_TRIBE_MAX_POINT => Get(50000);
    public static int LOWEST_TRIBE_CHEST_LEVEL => Get(1);
    public static int HIGHEST_TRIBE_CHEST_LEVEL => Get(10);

    // Chat and mail, in characters.
    public static int LIMIT_CHAT_LENGTH => Get(256);
    public static int LIMIT_MAIL_TITLE_LENGTH => Get(24);
    public static int LIMIT_MAIL_CONTENT_LENGTH => Get(155);

    /// <summary>What one member writes within these seconds becomes one row.</summary>
    public static int TRIBE_CHAT_MERGE_MESSAGE_SECONDS => Get(60);

    /// <summary>How long a shared free chest can be claimed: half a day.</summary>
    public static int SOCIAL_MESSAGE_EXPIRED_SECONDS => Get(43920);

    // Donated cards: what the donor gets, and what a card counts towards the limits.
    public static int GET_EXP_DONATION_COMMON => Get(1);
    public static int GET_EXP_DONATION_RARE => Get(5);
    public static int GET_EXP_DONATION_EPIC => Get(10);
    public static int GET_GOLD_DONATION_COMMON => Get(5);
    public static int GET_GOLD_DONATION_RARE => Get(50);
    public static int GET_GOLD_DONATION_EPIC => Get(500);
    public static int DONATE_COMMON_VALUE => Get(1);
    public static int DONATE_RARE_VALUE => Get(10);
    public static int DONATE_EPIC_VALUE => Get(10);

    /// <summary>Seconds before the friends' ranking is fetched anew.</summary>
    public static float RELOAD_FRIENDS_INTERVAL => Get(3600f);
}
