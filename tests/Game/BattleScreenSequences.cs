using System.Numerics;
using Wadi.Client.Battles;
using Wadi.Client.Shell;
using Wadi.Client.Ui;
using Wadi.Rules;

namespace Wadi.Game.Tests;

/// <summary>Sequences in battles and replays, and with the warnings about a bad connection.</summary>
internal static class BattleScreenSequences
{
    public static readonly IReadOnlyDictionary<string, (string FirstScreen, Action<ScreenSequence> Play)> All =
        new Dictionary<string, (string, Action<ScreenSequence>)>
        {
            ["battle-cards"] = ("battle", PlayCards),
            ["battle-crowd"] = ("battle", FillTheBattlefield),
            ["battle-emotes"] = ("battle/emotes", SendEmotes),
            ["battle-end"] = ("battle", DestroyTheKingTower),
            ["battle-guide"] = ("battle/guide/talk", ListenToTheGuide),
            ["battle-leave"] = ("battle/leave", LeaveTheBattle),
            ["connection"] = ("home", LoseAndRestoreConnections),
            ["replay"] = ("battle/replay", ControlAReplay),
        };

    private static FightScreen BattleScreen => Director.Instance.fightScreen;

    private static void PlayCards(ScreenSequence play)
    {
        play.RecordSounds();
        play.TapPoint("Tap the field without a selected card", new(150, 450), 0.2);
        play.Tap("Card_Knight", 0.2);
        play.TapPoint("Tap the own side", new(150, 450), 0.2, 1.5);
        play.Tap("Card_Archer", 0.2);
        play.TapPoint("Tap the opponent's side", new(400, 750), 0.2, 1.5);
        play.Tap("Card_Bomber", 0.2);
        play.TapPoint("Tap a tower", new(160, 400), 0.2, 1.5);
        play.Tap("Card_Cannon", 0.2);
        play.TapPoint("Tap the own side without enough elixir", new(288, 480), 0.2, 1.5);
    }

    private static void FillTheBattlefield(ScreenSequence play)
    {
        play.RecordSounds();
        CardType[] cards = [CardType.Knight, CardType.Giant, CardType.Goblins, CardType.Minions, CardType.Cannon, CardType.Skeletons];
        play.Do("Troops of both sides meet", () =>
        {
            for (int i = 0; i < cards.Length; i++)
                foreach (ObjectTeam team in (ObjectTeam[])[ObjectTeam.PlayerTeam, ObjectTeam.OpponentTeam])
                {
                    Vector2 at = new(66 + 5 * (i % 2), -24 - 6 * i);
                    BattleScreen.battle.World.ReleaseCard(cards[i], 5, team == ObjectTeam.PlayerTeam ? at : at * new Vector2(1, -1), team);
                }
        }, 0.5, 1.5, 2.5, 4);
    }

    /// <summary>The chat list is open at the beginning.</summary>
    private static void SendEmotes(ScreenSequence play)
    {
        play.Tap("EmoteHappy0", 0.3, 1, 4);
        play.Tap("Chat", 0.1);
        play.TapText("ChatText_GoodLuck", 0.3);
    }

    /// <summary>After the end of a battle, the camera must not shake any more, and the player cannot place cards.</summary>
    private static void DestroyTheKingTower(ScreenSequence play)
    {
        play.RecordSounds();
        play.Tap("Card_Knight", 0.2);
        play.Do("The opponent's king tower falls", static () => BattleScreen.battle.World.opponentBuilding
            .First(static tower => tower.objectType == UnitType.KingTower).ForceDieBuilding(), 0.1, 0.5, 1);
        play.TapPoint("Tap the own side", new(150, 450), 0.1);
        play.Do("The ground would shake", static () => EffectManager.Instance.ShakeCamera(), 0.1);
        play.Wait(1, 2, 3, 5);
        play.TapText("Text_Ok", 0.2);
    }

    private static void ListenToTheGuide(ScreenSequence play)
    {
        for (int i = 0; i < 3; i++) play.TapPoint("Tap the guide", new(288, 300), 0.5);
        play.Wait(4);
    }

    private static void LeaveTheBattle(ScreenSequence play)
    {
        play.TapText("Leave_Stay", 0.5);
        play.Tap("Close", 0.5);
        play.TapText("Leave_Leave", 0.2, 2);
    }

    private static void LoseAndRestoreConnections(ScreenSequence play)
    {
        UIHelper helper = UIHelper.Instance;
        play.Do("The lobby does not answer", () => helper.ShowHideWeakConnection(true, "lobby"), 0.1);
        play.Do("The battle does not answer", () => helper.ShowHideWeakConnection(true, "battle"), 0.1);
        play.Do("The lobby answers", () => helper.ShowHideWeakConnection(false, "lobby"), 0.1);
        play.Do("The connection is lost", () => helper.ShowConnectionLostPopup(500, static () => { }), 0.1, 1);
        play.Do("There is a new connection", helper.HideConnectionLostPopup, 0.1, 1);
        play.Do("The battle answers", () => helper.ShowHideWeakConnection(false, "battle"), 0.1);
    }

    private static void ControlAReplay(ScreenSequence play)
    {
        for (int i = 0; i < 4; i++) play.Tap("ButtonOrange", 0.1);
        play.Tap("KnobBlue", 0.1, 1);
        play.Tap("KnobBlue", 0.1);
        play.TapPoint("Tap the field", new(288, 512), 0.5);
        play.TapPoint("Tap the field", new(288, 512), 0.5);
        play.Tap("Close", 0.5);
    }
}
