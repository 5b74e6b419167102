using System.Numerics;

namespace Wadi.Rules;

/// <summary>Who is where: troops first, then buildings. Whoever asks in each step brings a list of its own.</summary>
public sealed partial class ObjectManager
{
    /// <summary>Adds those in an area to a list.</summary>
    public void GetObjectsInArea(Vector2 at, float radius, ObjectTeam objectTeam, bool onlyFindUnit, List<BaseObject> found)
    {
        foreach (BaseUnit unit in UnitsOf(objectTeam))
            if (IsInArea(unit, at, radius)) found.Add(unit);
        if (onlyFindUnit) return;
        foreach (BaseBuilding building in BuildingsOf(objectTeam))
            if (IsInArea(building, at, radius)) found.Add(building);
    }

    public List<BaseObject> GetObjectsInArea(Vector2 at, float radius, ObjectTeam objectTeam, bool onlyFindUnit) =>
        Select(objectTeam, onlyFindUnit, thing => IsInArea(thing, at, radius));

    public List<BaseObject> GetObjectsOutArea(Vector2 at, float radius, ObjectTeam objectTeam, bool onlyFindUnit) =>
        Select(objectTeam, onlyFindUnit, thing => !IsInArea(thing, at, radius));

    // The player's previews ask of the opponent's objects.

    /// <summary>Whom a building there would reach.</summary>
    public List<BaseObject> GetObjectListInRange(Vector2 at, float maxRange, float minRange) =>
        Select(ObjectTeam.OpponentTeam, false, thing => IsInRange(thing, at, maxRange, minRange));

    public List<BaseObject> GetObjectsListOutRange(Vector2 at, float maxRange, float minRange) =>
        Select(ObjectTeam.OpponentTeam, false, thing => !IsInRange(thing, at, maxRange, minRange));

    /// <summary>Who would see a troop there.</summary>
    public List<BaseObject> GetObjectListEnemyInSight(Vector2 at, float radius, bool isRangeUnit) =>
        Select(ObjectTeam.OpponentTeam, false, thing => IsSeenBy(thing, at, radius, isRangeUnit));

    public List<BaseObject> GetObjectListEnemyOutSight(Vector2 at, float radius, bool isRangeUnit) =>
        Select(ObjectTeam.OpponentTeam, false, thing => !IsSeenBy(thing, at, radius, isRangeUnit));

    private List<BaseObject> Select(ObjectTeam team, bool onlyFindUnit, Predicate<BaseObject> isMember)
    {
        List<BaseObject> found = [];
        foreach (BaseUnit unit in UnitsOf(team))
            if (isMember(unit)) found.Add(unit);
        if (onlyFindUnit) return found;
        foreach (BaseBuilding building in BuildingsOf(team))
            if (isMember(building)) found.Add(building);
        return found;
    }

    internal bool IsInArea(BaseObject thing, Vector2 at, float radius) => DistanceTo(thing, at) < thing.unitReference.collisionRadius + radius;

    /// <summary>The rim belongs to a range.</summary>
    private bool IsInRange(BaseObject thing, Vector2 at, float maxRange, float minRange)
    {
        float distance = DistanceTo(thing, at);
        return distance <= thing.unitReference.collisionRadius + maxRange && distance >= minRange;
    }

    private bool IsSeenBy(BaseObject thing, Vector2 at, float radius, bool isRangeUnit)
    {
        float reach = thing.unitReference.sightRange + thing.unitReference.collisionRadius + radius;
        return isRangeUnit
            ? TargetSearch.HalfDistance(battle.Map.WorldToTile(at, ObjectTeam.PlayerTeam), thing.GetObjectStandingTile()) < reach
            : DistanceTo(thing, at) < reach;
    }

    private float DistanceTo(BaseObject thing, Vector2 at) => battle.Map.GetDistanceNodeToNode(at, thing.currentPosition);
}
