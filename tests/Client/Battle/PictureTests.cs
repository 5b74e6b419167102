using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Tests;

/// <summary>A picture that is missing shows only in the battle that needs it: better to look here.</summary>
public sealed class PictureTests : IDisposable
{
    private static readonly string[] Turning = ["Cannon", "Mortar", "SunTower"], WithActions = ["Turret", "KingCobra"];

    private readonly Application _application = new();

    public void Dispose() => _application.Dispose();

    [Fact]
    public void Every_arena_has_its_ground_and_its_islands()
    {
        Atlas lists = Read("islands/lists");
        for (Arena arena = Arena.TrainingCamp; arena < Arena.Total; arena++)
        {
            string ground = Utils.GetMapName((int)arena), island = Utils.GetArenaThumbnailName(arena)!;
            AtlasSprite picture = Read("arenas/" + ground).Find(ground)!;
            // As far as the camera sees from afar on a wide screen, the field in the middle.
            Assert.True(picture.Pivot.X * picture.Size.X >= 200 && picture.Pivot.Y * picture.Size.Y >= 287 && (1 - picture.Pivot.Y) * picture.Size.Y >= 247, ground);
            Assert.NotNull(Read("islands/" + island).Find(island));
            Assert.NotNull(lists.Find(Utils.GetArenaThumbnailPopupName(arena)!));
            Assert.NotNull(lists.Find(Utils.GetArenaThumbnailSmallName(arena)!));
        }
    }

    [Fact]
    public void Every_building_has_its_clips()
    {
        foreach (string template in MyPoolManager.Instance.fightPrefabCacheWhenNeeded.Keys.Where(name => IsBuilding(name)))
        {
            string art = template.Replace("Player", "", StringComparison.Ordinal).Replace("Enemy", "", StringComparison.Ordinal).Replace("Destroyed", "", StringComparison.Ordinal);
            ClipLibrary clips = Read("buildings/" + art).Clips;
            string[] wanted = template.StartsWith("Destroyed", StringComparison.Ordinal) ? [template] : !WithActions.Contains(art) ? [art] : [.. Directions("Idle"), .. Directions("Attack")];
            string[] Directions(string action) => [.. Enumerable.Range(1, 9).Select(side => $"{art}_{action}_{(BuildingDirection)side}")];
            Assert.All(wanted, name => Assert.True(clips.Find(name) != null && clips.Find(name + "_Shadow") != null, name));
            if (Turning.Contains(art)) Assert.Equal(9, clips.Find(art)!.Frames.Count);
        }
        Atlas palace = Read("buildings/Fortress");
        foreach (string roof in new[] { "Red_Roof", "Blue_Roof" })
            Assert.All(new[] { roof, roof + "_Reload", roof + "_Activated" }, name => Assert.NotNull(palace.Clips.Find(name)));
        Assert.NotNull(palace.Find("Fortress")!.Patch(2));
    }

    [Fact]
    public void Every_sign_of_the_field_exists()
    {
        Atlas signs = Read("signs");
        Assert.All(MyPoolManager.Instance.fightPrefabCacheWhenNeeded.Where(entry => entry.Value.StartsWith("Prefabs/Common/", StringComparison.Ordinal)),
            entry => Assert.NotNull(signs.Find(entry.Key)));
    }

    private static bool IsBuilding(string template) => MyPoolManager.Instance.fightPrefabCacheWhenNeeded[template] is var path
        && path.StartsWith("Prefabs/Screens/Fight/Buildings/", StringComparison.Ordinal) && !path.Contains("Background", StringComparison.Ordinal)
        && template is not ("OutpostArrow" or "Turret_Bullet");

    private static Atlas Read(string name) => Atlas.Read(name, File.ReadAllText(Path.Combine(Assets.FindContent(), "pictures", name + ".atlas")));
}
