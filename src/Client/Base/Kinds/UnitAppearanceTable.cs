using Wadi.Rules;

namespace Wadi.Client.Base;

/// <summary>Looks of all units, buildings and spells that differ from the default look.</summary>
public static class UnitAppearanceTable
{
    public const string KingTemplateName = "Sheikh";

    private static readonly UnitAppearance DefaultAppearance = new();

    private static readonly Dictionary<UnitType, UnitAppearance> AppearanceByUnitType = new()
    {
        [UnitType.Cannon] = new() { ProjectileName = "Ottoman_Bullet", ProjectileScale = 2, ShootsCannonballs = true, GunMuzzlePosition = new(0, 0.5f, 0.55f) },
        [UnitType.Mortar] = new() { ProjectileName = "Ottoman_Bullet", ProjectileScale = 3, ProjectileScaleAtPeak = 5.5f, ShootsCannonballs = true },
        [UnitType.InfernoTower] = new() { AttacksWithBeam = true, WeaponHeightRatio = 0.8f },
        [UnitType.BombTower] = new() { ProjectileName = "Bomb", ProjectileScaleAtPeak = 1.5f, RoofFigureName = "Bomber", RoofFigureHeight = (19, 19) },
        [UnitType.Tesla] = new() { AimsMuzzleEffectAtTarget = true, GunMuzzlePosition = new(0, 0.6f, 0.38f) },
        [UnitType.Xbow] = new() { ProjectileName = "Turret_Bullet", ProjectileScale = 0.4f, AimsMuzzleEffectAtTarget = true },
        [UnitType.KingTower] = new()
        {
            ProjectileName = "Ottoman_Bullet", ProjectileScale = 1.5f, ShootsCannonballs = true,
            RoofFigureName = KingTemplateName, RoofFigureHeight = (9, 9)
        },
        [UnitType.PrincessTower] = new() { ProjectileName = "PrincessBuilding_Arrow", RoofFigureName = "PrincessBuilding", RoofFigureHeight = (7, 19) },

        [UnitType.Giant] = new() { HasHeavySteps = true },
        [UnitType.Minion] = new() { ProjectileName = "Ottoman_Bullet", AimsMuzzleEffectAtTarget = true, AttackEndSoundMoment = AttackSoundMoment.AtHit },
        [UnitType.Balloon] = new() { ShakesCamera = true, AttackEndSoundMoment = AttackSoundMoment.Both, GunMuzzlePosition = new(0, 0.2f, 0) },
        [UnitType.Witch] = new() { ProjectileName = "Knife" },
        [UnitType.Skeleton] = new() { SharesDustCloudWithGroup = true },
        [UnitType.Golem] = new() { ProjectileName = "VxPoetBall" },
        [UnitType.Bomber] = new() { ProjectileName = "Bomb", ProjectileScaleAtPeak = 1.5f },
        [UnitType.Musketeer] = new() { ProjectileName = "Ottoman_Bullet", AimsMuzzleEffectAtTarget = true, GunMuzzlePosition = new(0.23f, 0.6f, 0.4f) },
        [UnitType.BabyDragon] = new() { ProjectileName = "VxDragonFire", ProjectileScaleAtPeak = 3 },
        [UnitType.Wizard] = new() { ProjectileName = "VxRiflemanBullet", AimsMuzzleEffectAtTarget = true, GunMuzzlePosition = new(0.1f, 0.8f, 0.05f) },
        [UnitType.Prince] = new() { AimsMuzzleEffectAtTarget = true },
        [UnitType.SpearGoblin] = new() { ProjectileName = "Slinger_Rock" },
        [UnitType.IceWizard] = new() { ProjectileScale = 0, AimsMuzzleEffectAtTarget = true },
        [UnitType.RoyalGiant] = new() { ProjectileName = "SheikhsSon_Bullet", HasHeavySteps = true, GunMuzzlePosition = new(0.42f, 0.67f, -0.08f) },
        [UnitType.Princess] = new() { ProjectileName = "PrincessLegend_Arrow" },
        [UnitType.SkeletonWarrior] = new() { FallingShieldEffectName = "ArmoredScorpionShield" },
        [UnitType.LavaHound] = new() { ProjectileName = "VxFlyingGoatFire", AimsMuzzleEffectAtTarget = true },
        [UnitType.LavaPups] = new() { ProjectileName = "VxBabyGoatFire" },
        [UnitType.IceSpirit] = new() { ProjectileName = "IceIfrit_Bullet" },
        [UnitType.FireSpirits] = new() { ProjectileName = "Ifrit_Bullet" },
        [UnitType.ZapMachine] = new() { ProjectileScale = 0, AimsMuzzleEffectAtTarget = true },
        [UnitType.Bowler] = new() { ProjectileName = "Orvek_Bullet" },
        [UnitType.MegaMinion] = new() { AimsMuzzleEffectAtTarget = true, AttackEndSoundMoment = AttackSoundMoment.AtHit },
        [UnitType.InfernoDragon] = new() { AttacksWithBeam = true },

        [UnitType.Fireball] = new() { ProjectileName = "VxFireExplosion1Trail", ShakesCamera = true },
        [UnitType.Rage] = new() { SpellGroundEffectName = "VxRagespell" },
        [UnitType.Rocket] = new() { ProjectileName = "RocketProjectile", ShakesCamera = true },
        [UnitType.GoblinBarrel] = new() { ProjectileName = "BrawlersSackProjectile" },
        [UnitType.Freeze] = new() { SpellGroundEffectName = "VxFreezeSpell" },
        [UnitType.Lightning] = new() { ShakesCamera = true },
        [UnitType.Poison] = new() { SpellGroundEffectName = "VxPoisonspell" },
        [UnitType.TheLog] = new() { ProjectileName = "OilPipeProjectile" },
        [UnitType.RageBarbarianBottle] = new() { SpellGroundEffectName = "VxRagespell" },
        [UnitType.Graveyard] = new() { SpellGroundEffectName = "VxScorpionMound" },
    };

    /// <summary>Templates of all figures that stand on buildings.</summary>
    public static IEnumerable<string> RoofFigureNames => AppearanceByUnitType.Values.Select(static look => look.RoofFigureName).OfType<string>();

    /// <summary>Templates of all projectiles.</summary>
    public static IEnumerable<string> ProjectileNames =>
        AppearanceByUnitType.Values.Append(DefaultAppearance).Select(static look => look.ProjectileName).Distinct();

    /// <summary>Templates of all shields that troops lose.</summary>
    public static IEnumerable<string> FallingShieldNames =>
        AppearanceByUnitType.Values.Append(DefaultAppearance).Select(static look => look.FallingShieldEffectName).Distinct();

    public static UnitAppearance GetAppearance(UnitType type) => AppearanceByUnitType.GetValueOrDefault(type, DefaultAppearance);

    public static string GetProjectileName(UnitType unitType) => GetAppearance(unitType).ProjectileName;
    public static float GetScaleRatio(UnitType unitType) => GetAppearance(unitType).ProjectileScale;
    public static float GetFlyScaleRatio(UnitType unitType) => GetAppearance(unitType).ProjectileScaleAtPeak;
}
