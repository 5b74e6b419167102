using System.Numerics;
using Wadi.Rules;

namespace Wadi.Client.Battles;

/// <summary>Lets the figures of a crowd step aside, as far as there is room, so that each of them can be seen. The battle knows nothing of it.</summary>
internal sealed class CrowdSpread
{
    /// <summary>How far somebody may be shown from where he fights, in the field's units.</summary>
    private const float Farthest = 8;

    /// <summary>How much of each figure should be free: of its width, and of its height for those who stand behind it.</summary>
    private const float FreeWidth = 0.95f, FreeHeight = 0.85f;

    /// <summary>The share of what is missing that they give way in a step, and the share of the way back that they make.</summary>
    private const float Pace = 0.1f, Return = 0.02f, FastReturn = 0.4f;

    private readonly List<UnitPrefab> _crowd = [];

    /// <summary>Moves them a little towards where they should be.</summary>
    public void Spread(List<BaseFightPrefab> views)
    {
        _crowd.Clear();
        foreach (BaseFightPrefab view in views)
            if (view is UnitPrefab { owner.isDie: false } troop && !troop.owner.IsBuilding()) _crowd.Add(troop);
        for (int i = 0; i < _crowd.Count; i++)
            for (int other = 0; other < i; other++) Part(_crowd[other], _crowd[i]);
        foreach (UnitPrefab troop in _crowd) troop.Aside = Math.Clamp(troop.Aside * (1 - (IsOverWater(troop) ? FastReturn : Return)), -Farthest, Farthest);
    }

    /// <summary>Nobody steps off a bridge.</summary>
    private static bool IsOverWater(UnitPrefab troop) =>
        !troop.owner.IsFlyUnit() && troop.owner.battle.BlockArea.CheckSpawnOnRiver(troop.owner.currentPosition + new Vector2(troop.Aside, 0), ObjectTeam.PlayerTeam);

    /// <summary>The slighter one gives way more.</summary>
    private static void Part(UnitPrefab a, UnitPrefab b)
    {
        float up = b.owner.scenePosition.Y - a.owner.scenePosition.Y;
        float height = FreeHeight * (up > 0 ? a : b).HeadHeight, widths = a.Width + b.Width;
        if (Math.Abs(up) >= height) return;
        float way = b.owner.scenePosition.X + b.Aside - a.owner.scenePosition.X - a.Aside;
        float missing = FreeWidth * widths / 2 * (1 - Math.Abs(up) / height) - Math.Abs(way);
        if (missing <= 0) return;
        float step = way < 0 ? -missing * Pace : missing * Pace;
        a.Aside -= step * b.Width / widths;
        b.Aside += step * a.Width / widths;
    }
}
