using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Sound.Tests;

public class ContentTests
{
    private static readonly string _sounds = Path.Combine(Assets.FindContent(), "sounds");

    private static IEnumerable<string> NamesInTables()
    {
        GameData data = GameData.Standard;
        IEnumerable<string> ofUnits = data.UnitSounds.SelectMany(static row => (string[][])
        [
            row.startDeployEvent, row.endDeployEvent, row.startAttackAnimationEvent, row.endAttackAnimationEvent, row.deathEvent, row.runningEvent,
            row.getHitEvent, row.projectileStartEvent, row.projectileHitEvent, row.projectileFlyingEvent, row.explosionEvent, row.hidingEvent,
            row.springUpEvent, row.dropShieldEvent, row.dropWeaponEvent, row.chargingEvent, row.chargeHitEvent, row.generatingResourceEvent, row.spawningChildEvent,
        ]).SelectMany(static names => names);
        return data.Sounds.Select(static row => row.path).Concat(ofUnits).Where(static name => name.Length > 0).Distinct();
    }

    [Fact]
    public void EveryKindOfInterfaceSoundHasItsRow() =>
        Assert.Equal(Enum.GetValues<UISoundType>(), GameData.Standard.Sounds.Select(static row => row.type));

    [Fact]
    public void TablesNameWhatTheDefinitionsMake()
    {
        string[] made = [.. SoundStudio.Find().Files().Order(StringComparer.Ordinal)];
        Assert.Equal(made, NamesInTables().Order(StringComparer.Ordinal));
    }
}
