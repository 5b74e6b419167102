namespace Wadi.Rules;

/// <summary>
/// Whether the account that the player uses at a sign-in provider is linked to a player of this game. PlayerHasAnotherSignInAccount
/// means that this player is already linked to another account at the provider. The status is sent with the key "s".
/// </summary>
public enum SignInLinkStatus { NotLinked, LinkedToThisPlayer, LinkedToAnotherPlayer, PlayerHasAnotherSignInAccount }
