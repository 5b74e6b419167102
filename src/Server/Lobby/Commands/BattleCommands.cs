using Wadi.Rules;
using static Wadi.Rules.ServerCommand;

namespace Wadi.Server;

/// <summary>Looking for an opponent. No battles are played here yet, and whoever asks is told so.</summary>
internal static class BattleCommands
{
    public static void Register(CommandBook book)
    {
        book.Add(CREATE_BATTLE, static _ => ServerError.OPERATION_UNAVAILABLE);
        book.Add(CREATE_AI_BATTLE, static _ => ServerError.AI_BATTLE_DISABLED);
        book.Add(CANCEL_BATTLE, static _ => Answer.Done);
    }
}
