namespace Wadi.Rules;

/// <summary>
/// Whether the player's account at a sign-in provider is linked to a game account. GameHasAnotherLink means that this game account is
/// already linked to another account at the provider. The status is sent with the key "s".
/// </summary>
public enum LinkStatus { NotLinked, LinkedToThisGame, LinkedToAnotherGame, GameHasAnotherLink }
