using System.Numerics;
using Wadi.Rules;

namespace Wadi.Data;

/// <summary>
/// Two cards of equal strength against each other in a real battle: the one attacks, the other is the answer. The towers
/// sleep, so that the cards settle it between themselves.
/// </summary>
internal sealed class Duel(GameData data)
{
    private const int Longest = 2400;

    /// <summary>The damage to a tower that an elixir point is worth, at the first level of common cards.</summary>
    private const int TowerDamagePerElixir = 250;

    // The attacker comes over the bridge; the answer stands between it and the tower.
    private static readonly Vector2 Bridge = new(-63, 16.8f), BeforeTower = new(-63, -55.2f);

    private readonly Battle _battle = new(data: data);

    /// <summary>Whether the first card leaves nothing of the second before that has earned its price at the tower.</summary>
    public static bool Beats(BaseCardReference first, BaseCardReference second, GameData data)
    {
        // A spell that is over is beaten by whoever is still there, or has cost less.
        if (IsOverAtOnce(second)) return first.manaCost < second.manaCost || !IsOverAtOnce(first) && !Beats(second, first, data);
        // The mirror is as good as what it copies.
        return first.type != CardType.Mirror && new Duel(data).Play(first, second);
    }

    private static bool IsOverAtOnce(BaseCardReference card) =>
        ObjectKinds.IsSpell(card.type) && card.type is not (CardType.GoblinBarrel or CardType.Graveyard);

    private ObjectManager World => _battle.World;

    private bool Play(BaseCardReference answer, BaseCardReference attacker)
    {
        _battle.Fight.Init();
        foreach (BaseObject tower in World.objectList) tower.StartFreezeObject(int.MaxValue);
        _battle.State.Start();
        BaseBuilding target = World.GetBuildingByIndex(1, isPlayer: true)!;
        int bearable = target.objectHitPoint - attacker.manaCost * Growth.Grow(TowerDamagePerElixir, Rarity.Common, Growth.FairLevel);

        // What falls from the sky falls on the tower.
        Release(attacker, ObjectKinds.IsSpell(attacker.type) ? target.currentPosition : Bridge, ObjectTeam.OpponentTeam);
        if (!IsOverAtOnce(answer)) Release(answer, BeforeTower, ObjectTeam.PlayerTeam);
        bool isCast = false;
        while (_battle.frameNumber < Longest && target.objectHitPoint > bearable)
        {
            _battle.Fight.OnFixedUpdate();
            if (_battle.frameNumber <= ObjectManager.ReleaseDelay) continue;
            if (IsOverAtOnce(answer) && !isCast && World.opponentUnit.Count + World.opponentBuilding.Count > 3)
            {
                isCast = true;
                Cast(answer);
            }
            if (!HasAnything(ObjectTeam.OpponentTeam)) return true;
            if (!HasAnything(ObjectTeam.PlayerTeam) && _battle.frameNumber > 2 * ObjectManager.ReleaseDelay) return false;
        }
        return false;
    }

    /// <summary>A spell is thrown so that it finds them where they will be: they wait for it.</summary>
    private void Cast(BaseCardReference spell)
    {
        BaseObject[] victims = [.. World.opponentUnit, .. World.opponentBuilding.Skip(3)];
        var at = new Vector2(victims.Average(static victim => victim.currentPosition.X), victims.Average(static victim => victim.currentPosition.Y));
        ProjectileReference? shot = ProjectileReference.Get(spell.unitReference!.projectile);
        // What rolls begins before the first of them.
        if (shot is { range: > 0 }) at.Y = victims.Min(static victim => victim.currentPosition.Y) - 5;
        int landing = _battle.frameNumber + ObjectManager.ReleaseDelay + (int)((shot?.timeToHit ?? 0) / Battle.fixedBattleUpdateTime);
        foreach (BaseObject victim in victims) victim.StartFreezeObject(landing);
        Release(spell, at, ObjectTeam.PlayerTeam);
    }

    private void Release(BaseCardReference card, Vector2 at, ObjectTeam team) =>
        World.ReleaseCard(card.type, Growth.FairLevel - Growth.GetLead(card.rarity), at, team);

    /// <summary>Whether a side has more on the field than its towers, or something in the air or about to come.</summary>
    private bool HasAnything(ObjectTeam team) =>
        World.UnitsOf(team).Count + World.SpellsOf(team).Count + World.BuildingsOf(team).Count > 3
        || _battle.Projectiles.projectiles.Any(shot => shot.properties.attackerTeam == team);
}
