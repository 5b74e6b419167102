namespace Wadi.Client.Ui;

/// <summary>The rows that the game's long lists are made of.</summary>
public enum EnhanceScrollType
{
    TopDirodisPlayerRow, TopDirodisArenaSeason, TiviHeader, TiviRow, TopDirodisClanRow, TopDirodisFriendRow, ActivityLogBattleRow, ActivityLogInboxRow,
    ActivityLogSystemMailRow, ChatNormalRow, ChatClanResponseRow, ChatReplayRow, ChatFriendlyBattleRow, ChatRequestCardRow, SearchClanResultRow,
    ChatFriendlyBattleResultRow, ClanLocationRow, ClanPlayerRow, ChatNormalSelfRow, ChatClanJoinLeftRow, ChatRequestJoinRow, ActivityLogInvitationMailRow,
    GlobalChatNormalRow, GlobalChatSelfNormalRow, GlobalChatAnnouncementRow, ActivityLogTribeMailRow, ClanChestPlayerRow, ActivityLogGiftMailRow,
    Not_Part_TribeChest_Row, ChatFreeChestRow, ActivityLogSocialSpendingRow,

    /// <summary>How many there are.</summary>
    Total,
}
