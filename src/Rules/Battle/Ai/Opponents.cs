namespace Wadi.Rules;

/// <summary>Who plays against somebody without a partner.</summary>
public static class Opponents
{
    /// <summary>
    /// The opponent of a profile: a script if it has one, as in the first battles, otherwise a player by rules. To be given
    /// to <see cref="Battle.Opponent"/> before the battle is set up.
    /// </summary>
    /// <param name="enemyCards">The deck that it plays against.</param>
    /// <param name="cards">Its own, where that is not the one of its profile.</param>
    /// <param name="seed">The same seed plays the same way; without one, no two battles are alike.</param>
    public static Opponent For(
        Battle battle, NPCReference profile, IReadOnlyList<PlayerCard> enemyCards, IReadOnlyList<PlayerCard>? cards = null,
        ObjectTeam team = ObjectTeam.OpponentTeam, int? seed = null)
    {
        using GameData.InUse tables = battle.EnterWithTables();
        if (team == ObjectTeam.OpponentTeam) battle.State.crowTowerHPDebuff = profile.crowTowerHPDebuff;
        int luck = seed ?? Random.Shared.Next();
        if (GameData.Current.Trainers.Find((int)profile.type) is { } script) return new TrainerAI(battle, team, luck, script);
        cards ??= PredefinedDeckReference.Get(profile.predefinedDeck)?.cardList ?? [];
        return new AIManager(battle, team, luck, profile.type, cards, enemyCards);
    }
}
