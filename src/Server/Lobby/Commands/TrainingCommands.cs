using Wadi.Rules;
using static Wadi.Rules.ServerCommand;
using static Wadi.Rules.ServerProperty;

namespace Wadi.Server;

/// <summary>The first battles, which a player fights against the game itself.</summary>
internal static class TrainingCommands
{
    /// <summary>Said of a battle that brings no chest.</summary>
    private const int NoChest = -1;

    public static void Register(CommandBook book)
    {
        book.Add(UPDATE_TRAINING, Advance);
        book.Add(LOG_TUTORIAL, static _ => Answer.Done);
        // Whoever trains or watches is told nothing that would disturb them: there is nothing to note for that.
        book.Add(CREATE_TRAINER_BATTLE, static _ => Answer.Done);
        book.Add(LOCK_USER_ON_BATTLESCREEN, static _ => Answer.Done);
    }

    /// <summary>A training battle has been won. Each pays once, and none can be left out.</summary>
    private static Answer Advance(Call call)
    {
        Account me = call.Me;
        int step = call.Data[STATUS].Int;
        if (step != me.TrainingStep + 1 || step > GameConstants.MAX_TRAINING_STEP) return ServerError.DATA_NOT_FOUND;
        me.TrainingStep = step;
        int gold = ArenaReference.Get(me.Arena)?.battleRewardGold ?? 0;
        me.AddGold(gold);
        bool hasChest = me.AddChest(ChestType.Training, tutStatus: step - 1);
        return new NetObject { [CHEST_ID] = hasChest ? (int)ChestType.Training : NoChest, [GOLD] = gold };
    }
}
