namespace Wadi.Rules;

/// <summary>What a card's information can list; tables name the values in the order in which they are shown.</summary>
public enum Statistic
{
    None = -1,
    Hitpoint,
    DamagePerSecond,
    Damage,
    HitSpeed,
    Targets,
    Speed,
    Range,
    DeployTime,
    Count,
    LifeTime,
    SummonUnitLevel,
    SummonUnitCount,
    SpawnSpeed,
    AreaDamage,
    ProductionSpeed,
    DeathDamage,
    CrownTowerDamage,
    Radius,
    Duration,
    MirroredCommonLevel,
    MirroredRareLevel,
    MirroredEpicLevel,
    MirroredLegendaryLevel,
    ShieldHitpoints,
    Width,
    Distance,
    SpeedBuff,
}
