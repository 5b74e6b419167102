using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Account;

// What has happened to the player, for whoever shows it. The account has changed already.

/// <summary>The server has said what was in a chest.</summary>
/// <param name="Reply">Its cards also tell what turned into gold, and how many there were before.</param>
/// <param name="OldGold">What the player had before, to count on from.</param>
public sealed record ChestOpened(NetObject Reply, int OldGold, int OldGems, ChestType Type) : BaseUIEvent;

/// <summary>Somebody has sent something while the player is at home.</summary>
public sealed record MailArrived(Mail Mail) : BaseUIEvent;

/// <summary>The king has risen.</summary>
public sealed record PlayerRose(int OldLevel, int NewLevel) : BaseUIEvent;

/// <summary>The month is over, and with it the season in which the player has gathered legend trophies.</summary>
public sealed record SeasonEnded : BaseUIEvent;

/// <summary>Somebody has entered a code that opens this game on another device.</summary>
/// <param name="Ends">Until when it would have been valid, by which one knows it.</param>
public sealed record LinkCodeTaken(long Ends) : BaseUIEvent;

/// <summary>The shop sells the cards of another day.</summary>
public sealed record ShopRenewed : BaseUIEvent;

/// <summary>The player has shared a replay, and has to wait for the next.</summary>
public sealed record ReplayShared : BaseUIEvent;

/// <summary>The player wants to hear no more of somebody, whose messages are gone.</summary>
public sealed record PlayerMuted(long PlayerId) : BaseUIEvent;

/// <summary>Somebody in the clan has given the player copies of a card.</summary>
/// <param name="From">The giver's name.</param>
/// <param name="WasAway">It was while the player was not at home.</param>
public sealed record CardsReceived(CardType Card, string From, int Count, bool WasAway = false) : BaseUIEvent;
