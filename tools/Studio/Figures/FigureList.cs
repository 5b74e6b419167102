namespace Wadi.Studio;

/// <summary>List of all troops and other characters of the battlefield. Each figure gets an atlas of its own.</summary>
internal static class FigureList
{
    public static IReadOnlyList<Figure> All { get; } =
    [
        new Airship(), new Alghoul(), new Archer(), new ArmoredKnight(), new Bat(), new Bomber(), new Brawler(), new Butcher(),
        new Explorer(), new Giant(), new Horseman(), new Mercenary(), new MiniAlghoul(), new Ottoman(), new Phoenix(), new Poet(),
        new PoetSmall(), new Rifleman(), new Scorpion(), new ScorpionHandler(), new SheepRider(), new Sheikh(), new PrincessBuilding(),
        new PrincessLegend(), new SheikhsSon(), new Slinger(), new Warrior(), new Ifrit(), new WorldWarTank(), new FlyingGoat(),
        new FlyingGoatSmall(), new Diver(), new ArmoredScorpion(), new Doctor(), new IceIfrit(), new GiantBat(), new LightningPhoenix(),
        new OilGiant(), new RagDollGiant(), new BoulderThrower(),
    ];

    public static IEnumerable<AtlasDefinition> Atlases { get; } = [.. All.Select(figure => new FigureAtlasBuilder(figure).Atlas)];
}
