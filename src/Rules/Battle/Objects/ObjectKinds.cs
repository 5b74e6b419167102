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
        _ when IsFlier(type) => new FlyUnit(),
        UnitType.Archer or UnitType.Witch or UnitType.Bomber or UnitType.Musketeer or UnitType.Wizard or UnitType.SpearGoblin
            or UnitType.TowerPrincess or UnitType.IceWizard or UnitType.RoyalGiant or UnitType.Princess or UnitType.IceSpirit
            or UnitType.FireSpirits or UnitType.ZapMachine or UnitType.Bowler => new RangeUnit(),
        _ => new BaseUnit(),
    };

    public static BaseBuilding NewBuilding(UnitType type) => type switch
    {
        UnitType.KingTower or UnitType.PrincessTower => new Tower(),
        _ => new BaseBuilding(),
    };

    /// <summary>No spell can be cast yet.</summary>
    public static BaseSpell? NewSpell(UnitType type) => null;
}
