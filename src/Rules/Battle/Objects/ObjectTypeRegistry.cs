namespace Wadi.Rules;

/// <summary>
/// Properties of all object types. The number of a type tells its group: buildings are below 100, troops from 100 to 199, and spells from
/// 200 on. A building or troop that is not listed here has no special behaviour and uses the class BaseBuilding or BaseUnit.
/// </summary>
public static class ObjectTypeRegistry
{
    private static readonly ObjectTypeInfo DefaultBuildingInfo = ObjectTypeInfo.CreateFor<BaseBuilding>();
    private static readonly ObjectTypeInfo DefaultTroopInfo = ObjectTypeInfo.CreateFor<BaseUnit>();

    private static readonly Dictionary<UnitType, ObjectTypeInfo> InfoByType = new()
    {
        [UnitType.Cannon] = ObjectTypeInfo.CreateFor<AttackBuilding>(),
        [UnitType.GoblinHut] = ObjectTypeInfo.CreateFor(static () => new SpawnerBuilding(14)) with { maxUnitsSpawnedWhileAlive = 19 },
        [UnitType.Mortar] = ObjectTypeInfo.CreateFor<Mortar>(),
        [UnitType.InfernoTower] = ObjectTypeInfo.CreateFor<InfernoTower>(),
        [UnitType.BombTower] = ObjectTypeInfo.CreateFor<AttackBuilding>(),
        [UnitType.BarbarianHut] = ObjectTypeInfo.CreateFor(static () => new SpawnerBuilding(10)) with { maxUnitsSpawnedWhileAlive = 15 },
        [UnitType.Tesla] = ObjectTypeInfo.CreateFor<Tesla>() with { size = 2 },
        [UnitType.ElixirCollector] = ObjectTypeInfo.CreateFor<ElixirCollector>(),
        [UnitType.Xbow] = ObjectTypeInfo.CreateFor<AttackBuilding>(),
        [UnitType.Tombstone] = ObjectTypeInfo.CreateFor<TombStone>() with { maxUnitsSpawnedWhileAlive = 21, deathSpawnNumber = 4 },
        [UnitType.KingTower] = ObjectTypeInfo.CreateFor<KingTower>() with { size = 6 },
        [UnitType.PrincessTower] = ObjectTypeInfo.CreateFor<PrincessTower>(),
        [UnitType.GiantSkeletonBomb] = ObjectTypeInfo.CreateFor<DeathBomb>() with { size = 2 },
        [UnitType.BalloonBomb] = ObjectTypeInfo.CreateFor<DeathBomb>() with { size = 2 },
        [UnitType.FirespiritHut] = ObjectTypeInfo.CreateFor(static () => new SpawnerBuilding(14, hasFire: true)) with { maxUnitsSpawnedWhileAlive = 20 },

        [UnitType.Archer] = ObjectTypeInfo.CreateFor<RangeUnit>(),
        [UnitType.Minion] = ObjectTypeInfo.CreateFor<Minion>(),
        [UnitType.Balloon] = ObjectTypeInfo.CreateFor<Balloon>() with { deathSpawnNumber = 1 },
        [UnitType.Witch] = ObjectTypeInfo.CreateFor<Witch>() with { maxUnitsSpawnedWhileAlive = 239 },
        [UnitType.Golem] = ObjectTypeInfo.CreateFor<Golem>() with { deathSpawnNumber = 2 },
        [UnitType.Golemite] = ObjectTypeInfo.CreateFor<Golemite>(),
        [UnitType.Valkyrie] = ObjectTypeInfo.CreateFor<Valkyrie>(),
        [UnitType.Bomber] = ObjectTypeInfo.CreateFor<UnitWithFasterFirstThrow>(),
        [UnitType.Musketeer] = ObjectTypeInfo.CreateFor<RangeUnit>(),
        [UnitType.BabyDragon] = ObjectTypeInfo.CreateFor<FlyUnit>(),
        [UnitType.Wizard] = ObjectTypeInfo.CreateFor<RangeUnit>(),
        [UnitType.Prince] = ObjectTypeInfo.CreateFor<Prince>(),
        [UnitType.SpearGoblin] = ObjectTypeInfo.CreateFor<SpearGoblin>(),
        [UnitType.GiantSkeleton] = ObjectTypeInfo.CreateFor<GiantSkeleton>() with { deathSpawnNumber = 1 },
        [UnitType.HogRider] = ObjectTypeInfo.CreateFor<HogRider>(),
        [UnitType.TowerPrincess] = ObjectTypeInfo.CreateFor<RangeUnit>(),
        [UnitType.IceWizard] = ObjectTypeInfo.CreateFor<RangeUnit>() with { isLegend = true },
        [UnitType.RoyalGiant] = ObjectTypeInfo.CreateFor<RangeUnit>(),
        [UnitType.Princess] = ObjectTypeInfo.CreateFor<RangeUnit>() with { isLegend = true },
        [UnitType.DarkPrince] = ObjectTypeInfo.CreateFor<DarkPrince>(),
        [UnitType.LavaHound] = ObjectTypeInfo.CreateFor<LavaHound>() with { deathSpawnNumber = 6, isLegend = true },
        [UnitType.LavaPups] = ObjectTypeInfo.CreateFor<LavaPup>(),
        [UnitType.RageBarbarian] = ObjectTypeInfo.CreateFor<Lumberjack>() with { deathSpawnNumber = 1, isLegend = true },
        [UnitType.IceSpirit] = ObjectTypeInfo.CreateFor<Spirit>(),
        [UnitType.FireSpirits] = ObjectTypeInfo.CreateFor<Spirit>(),
        [UnitType.Miner] = ObjectTypeInfo.CreateFor<Miner>(),
        [UnitType.ZapMachine] = ObjectTypeInfo.CreateFor<Sparky>() with { isLegend = true },
        [UnitType.Bowler] = ObjectTypeInfo.CreateFor<Bowler>(),
        [UnitType.MegaMinion] = ObjectTypeInfo.CreateFor<Minion>(),
        [UnitType.IceGolemite] = ObjectTypeInfo.CreateFor<IceGolem>() with { deathSpawnNumber = 1 },
        [UnitType.InfernoDragon] = ObjectTypeInfo.CreateFor<InfernoDragon>() with { isLegend = true },

        // The mirror card has no object of its own, because it plays the previous card again.
        [UnitType.Fireball] = ObjectTypeInfo.CreateFor<ProjectileSpell>(),
        [UnitType.Arrows] = ObjectTypeInfo.CreateFor<ProjectileSpell>(),
        [UnitType.Rage] = ObjectTypeInfo.CreateFor<Rage>(),
        [UnitType.Rocket] = ObjectTypeInfo.CreateFor<ProjectileSpell>(),
        [UnitType.GoblinBarrel] = ObjectTypeInfo.CreateFor<ProjectileSpell>() with { maxUnitsSpawnedWhileAlive = 3 },
        [UnitType.Freeze] = ObjectTypeInfo.CreateFor<Freeze>(),
        [UnitType.Lightning] = ObjectTypeInfo.CreateFor<Lightning>(),
        [UnitType.Zap] = ObjectTypeInfo.CreateFor<Zap>(),
        [UnitType.Poison] = ObjectTypeInfo.CreateFor<Poison>(),
        [UnitType.TheLog] = ObjectTypeInfo.CreateFor<TheLog>(),
        [UnitType.RageBarbarianBottle] = ObjectTypeInfo.CreateFor<Rage>(),
        [UnitType.Graveyard] = ObjectTypeInfo.CreateFor<Graveyard>() with { maxUnitsSpawnedWhileAlive = 20 },
        [UnitType.FreezeIceGolemite] = ObjectTypeInfo.CreateFor<FreezeIceGolemite>(),
    };

    public static bool IsBuilding(UnitType type) => (uint)type < 100;
    public static bool IsSpell(UnitType type) => (int)type >= 200;

    // Cards have different numbers than units, but the same ranges: buildings are below 100, and spells begin at 200.
    public static bool IsBuilding(CardType card) => (uint)card < 100;
    public static bool IsSpell(CardType card) => (int)card >= 200;

    public static ObjectTypeInfo GetTypeInfo(UnitType type) =>
        InfoByType.GetValueOrDefault(type) ?? (IsBuilding(type) ? DefaultBuildingInfo : DefaultTroopInfo);

    public static BaseUnit CreateUnit(UnitType type) => (BaseUnit)GetTypeInfo(type).CreateObject();
    public static BaseBuilding CreateBuilding(UnitType type) => (BaseBuilding)GetTypeInfo(type).CreateObject();
    internal static BaseSpell? CreateSpell(UnitType type) => InfoByType.GetValueOrDefault(type)?.CreateObject() as BaseSpell;
}
