using System.Numerics;
using Wadi.Client.Base;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Tests;

public sealed class BattleEventPublisherTests
{
    /// <summary>All events of one type share one object, so each event must replace all data of the last one.</summary>
    [Fact]
    public void EachEventContainsOnlyItsOwnData()
    {
        using var application = new Application();
        var publisher = new BattleEventPublisher();
        ProjectileReference firstShot = new(), secondShot = new();
        var sound = new UnitSoundFX();
        var events = new List<object?>();
        EventManager.Instance.AddListener<SpellActionEvent>(e => events.Add((e.type, e.projectileReference, e.spellTargetPos, e.sound, e.duration)));
        EventManager.Instance.AddListener<UnitAttackActionEvent>(e => events.Add((e.projectileReference, e.targetPos)));

        publisher.OnSpellHit(UnitType.Fireball, firstShot, new(10, 20), sound, 2);
        publisher.OnSpellHit(UnitType.Zap, null, new(30, 40), null, 0);
        publisher.OnProjectileHit(firstShot, new(1, 2));
        publisher.OnProjectileHit(secondShot, new(3, 4));

        Assert.Equal(
            [
                (UnitType.Fireball, firstShot, new Vector2(10, 20), sound, 2f),
                (UnitType.Zap, (ProjectileReference?)null, new Vector2(30, 40), (UnitSoundFX?)null, 0f),
                (firstShot, new Vector2(1, 2)), (secondShot, new Vector2(3, 4)),
            ], events);
    }
}
