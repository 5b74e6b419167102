namespace Wadi.Rules;

/// <summary>
/// Which class plays a type of object. The numbers tell the kind: buildings below 100, troops below 200, then spells.
/// Whoever does nothing out of the ordinary is played by the class of its kind.
/// </summary>
public static class ObjectKinds
{
    public static bool IsBuilding(UnitType type) => (uint)type < 100;
    public static bool IsSpell(UnitType type) => (int)type >= 200;

    /// <summary>Cards are numbered in the same way.</summary>
    public static bool IsSpell(CardType card) => (int)card >= 200;

    public static bool IsFlier(UnitType type) => type is UnitType.Minion or UnitType.Balloon or UnitType.BabyDragon or UnitType.LavaHound
        or UnitType.LavaPups or UnitType.MegaMinion or UnitType.InfernoDragon;

    public static BaseUnit NewUnit(UnitType type) => type switch
    {
        UnitType.Valkyrie => new Valkyrie(),
        UnitType.Prince => new Prince(),
        UnitType.DarkPrince => new DarkPrince(),
        UnitType.HogRider => new HogRider(),
        UnitType.Bomber => new QuickThrower(),
        UnitType.SpearGoblin => new SpearGoblin(),
        UnitType.Minion or UnitType.MegaMinion => new Minion(),
        UnitType.IceSpirit or UnitType.FireSpirits => new Spirit(),
        UnitType.Witch => new Witch(),
        UnitType.RageBarbarian => new Lumberjack(),
        UnitType.Miner => new Miner(),
        UnitType.LavaHound => new LavaHound(),
        UnitType.LavaPups => new LavaPup(),
        UnitType.Balloon => new Balloon(),
        UnitType.GiantSkeleton => new GiantSkeleton(),
        UnitType.Bowler => new Bowler(),
        UnitType.Golem => new Golem(),
        UnitType.Golemite => new Golemite(),
        UnitType.IceGolemite => new IceGolem(),
        UnitType.ZapMachine => new Sparky(),
        UnitType.InfernoDragon => new InfernoDragon(),
        _ when IsFlier(type) => new FlyUnit(),
        UnitType.Archer or UnitType.Musketeer or UnitType.Wizard or UnitType.TowerPrincess or UnitType.IceWizard or UnitType.RoyalGiant
            or UnitType.Princess => new RangeUnit(),
        _ => new BaseUnit(),
    };

    public static BaseBuilding NewBuilding(UnitType type) => type switch
    {
        UnitType.Cannon or UnitType.BombTower or UnitType.Xbow => new AttackBuilding(),
        UnitType.Mortar => new Mortar(),
        UnitType.InfernoTower => new InfernoTower(),
        UnitType.Tesla => new Tesla(),
        UnitType.GoblinHut or UnitType.FirespiritHut => new SpawnerBuilding(14),
        UnitType.BarbarianHut => new SpawnerBuilding(10),
        UnitType.Tombstone => new TombStone(),
        UnitType.ElixirCollector => new ElixirCollector(),
        UnitType.KingTower => new KingTower(),
        UnitType.PrincessTower => new PrincessTower(),
        UnitType.GiantSkeletonBomb or UnitType.BalloonBomb => new DeathBomb(),
        _ => new BaseBuilding(),
    };

    /// <summary>The mirror has none of its own: it casts what was played before.</summary>
    public static BaseSpell? NewSpell(UnitType type) => type switch
    {
        UnitType.Fireball or UnitType.Arrows or UnitType.Rocket or UnitType.GoblinBarrel => new ProjectileSpell(),
        UnitType.Rage or UnitType.RageBarbarianBottle => new Rage(),
        UnitType.Freeze => new Freeze(),
        UnitType.Lightning => new Lightning(),
        UnitType.Zap => new Zap(),
        UnitType.Poison => new Poison(),
        UnitType.TheLog => new TheLog(),
        UnitType.Graveyard => new Graveyard(),
        UnitType.FreezeIceGolemite => new FreezeIceGolemite(),
        _ => null,
    };
}
