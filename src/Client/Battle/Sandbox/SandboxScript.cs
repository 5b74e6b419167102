using System.Numerics;
using Wadi.Rules;

namespace Wadi.Client;

/// <summary>A battle that is always the same: both sides play a card every other second, down both lanes.</summary>
public static class SandboxScript
{
    private const float Lane = 66, Bank = 30;
    private const int Every = 90;

    private static readonly (CardType Card, float X, float Y)[]
        Player =
        [
            (CardType.Knight, -Lane, Bank), (CardType.Archer, Lane, 70), (CardType.Giant, -Lane, 40), (CardType.SpearGoblins, Lane, Bank),
            (CardType.Prince, Lane, 60), (CardType.Wizard, -Lane, 80), (CardType.Skeletons, 0, Bank), (CardType.BabyDragon, -Lane, 50),
        ],
        Opponent =
        [
            (CardType.Valkyrie, -Lane, Bank), (CardType.Musketeer, Lane, 70), (CardType.Barbarians, Lane, 40), (CardType.Minions, -Lane, 50),
            (CardType.HogRider, -Lane, Bank), (CardType.Bomber, Lane, 60), (CardType.DarkPrince, Lane, Bank), (CardType.Witch, -Lane, 80),
        ];

    /// <summary>Plays what is due now, so many levels strong.</summary>
    public static void Play(Battle battle, int level)
    {
        if (battle.frameNumber % Every != 0) return;
        int turn = battle.frameNumber / Every;
        Release(Player[turn % Player.Length], ObjectTeam.PlayerTeam);
        Release(Opponent[turn * 3 % Opponent.Length], ObjectTeam.OpponentTeam);

        void Release((CardType Card, float X, float Y) drop, ObjectTeam team)
        {
            var at = new Vector2(drop.X, team == ObjectTeam.PlayerTeam ? -drop.Y : drop.Y);
            battle.World.ReleaseCard(drop.Card, level, battle.Map.TileToWorld(battle.Map.WorldToTile(at, team)), team);
        }
    }
}
