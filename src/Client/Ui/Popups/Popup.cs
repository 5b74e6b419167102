namespace Wadi.Client.Ui;

/// <summary>Every window that opens over a screen. A screen has one object for each kind that it shows.</summary>
public enum Popup
{
    CardInfo, ShopCardInfo, ShopInfo, ShopChest, ShopGold, BattleChest, BattlePlayerInfo, BattleSettings, Achievement, TopDirodis, ActivityLog,
    BattleCamp, TiviInfo, FriendlyBattle, ClanInfo, SelectClanIcon, SelectClanLocation, LeaveBattleConfirmPopup, RequestCardPopup,
    PopupChangeLanguage, LeaveClanConfirmPopup, NotEnoughResource, ArenaInfoPopup, BattleResult, ShareReplayConfirmPopup, ClanLeaderMessagePopup,
    ClanSettingsPopup, LinkADevicePopup, ChangeNamePopup, OptionsPopupPanel, LanguageSettings, FlashTextPanel, ChestFullPopup,
    GameServiceAlertPopup, ChangeClanRolePopup, RequestJoinClanPopup, ReceivedCardInfoPopup, GlobalChatPopup, QuickTipPopup, SelectNamePopup,
    CreditPopup, SelectOpponentPopup, LoadGameServiceConfirmPopup, ExitGameConfirmPopup, FacebookAlertPopup, FacebookErrorPopup,
    BuyCardConfirmPopup, SeasonResultPopup, MoreOffersPopup, BattleStreakPopup, GiftChestPopup, RegisterEmailPopup, TribeReactionPopup,
    DailyQuestPopup, SelectEmoPopup, HelpPopup,
}

/// <summary>Windows have opened over the screen, or the last of them has closed.</summary>
public sealed record OnOpenPopupEvent(bool isOpen) : Engine.BaseUIEvent
{
    public bool isOpen { get; } = isOpen;
}
