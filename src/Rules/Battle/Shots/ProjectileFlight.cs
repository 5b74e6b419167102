using System.Numerics;

namespace Wadi.Rules;

/// <summary>How a shot is seen to fly, for whoever draws it. Nothing that is drawn changes where and when it lands.</summary>
/// <param name="velocity">At the start, in world units a second.</param>
/// <param name="timeToReachTarget">Seconds from the start to the hit.</param>
/// <param name="elapsed">
/// Seconds that it has been in the air: more than 0 after the battle has been in the past. Such a shot has been heard.
/// </param>
/// <param name="isMainProjectile">The one of a volley that is heard and that shows the hit.</param>
public readonly record struct ProjectileFlight(
    ProjectileProperties properties, Vector2 velocity, float timeToReachTarget, float elapsed, bool isMainProjectile)
{
    /// <summary>The view's template.</summary>
    public string projectileName => GetProjectileName(properties.shotObjectType);

    /// <summary>Pulls down the screen, so it is less than 0 for what is lobbed.</summary>
    public float gravity => -properties.reference.gravity;

    public static string GetProjectileName(UnitType unitType) => unitType switch
    {
        UnitType.Cannon or UnitType.Mortar or UnitType.KingTower or UnitType.Minion or UnitType.Musketeer => "Ottoman_Bullet",
        UnitType.BombTower or UnitType.Bomber => "Bomb",
        UnitType.Xbow => "Turret_Bullet",
        UnitType.PrincessTower => "PrincessBuilding_Arrow",
        UnitType.Witch => "Knife",
        UnitType.Golem => "VxPoetBall",
        UnitType.BabyDragon => "VxDragonFire",
        UnitType.Wizard => "VxRiflemanBullet",
        UnitType.SpearGoblin => "Slinger_Rock",
        UnitType.RoyalGiant => "SheikhsSon_Bullet",
        UnitType.Princess => "PrincessLegend_Arrow",
        UnitType.LavaHound => "VxFlyingGoatFire",
        UnitType.LavaPups => "VxBabyGoatFire",
        UnitType.IceSpirit => "IceIfrit_Bullet",
        UnitType.FireSpirits => "Ifrit_Bullet",
        UnitType.Bowler => "Orvek_Bullet",
        UnitType.Fireball => "VxFireExplosion1Trail",
        UnitType.Rocket => "RocketProjectile",
        UnitType.GoblinBarrel => "BrawlersSackProjectile",
        UnitType.TheLog => "OilPipeProjectile",
        _ => "Arrow",
    };

    /// <summary>The view's size; 0 for shots that are seen only where they hit.</summary>
    public static float GetScaleRatio(UnitType unitType) => unitType switch
    {
        UnitType.Cannon => 2,
        UnitType.Mortar => 3,
        UnitType.Xbow => 0.4f,
        UnitType.KingTower => 1.5f,
        UnitType.IceWizard or UnitType.ZapMachine => 0,
        _ => 1,
    };

    /// <summary>The size to which it grows half-way, before it shrinks again.</summary>
    public static float GetFlyScaleRatio(UnitType unitType) => unitType switch
    {
        UnitType.Mortar => 5.5f,
        UnitType.BabyDragon => 3,
        UnitType.BombTower or UnitType.Bomber or UnitType.Rocket or UnitType.GoblinBarrel => 1.5f,
        _ => 1,
    };
}
